return {show = function() require("Kit").find("MainScene", 106):BtnMail() end}
