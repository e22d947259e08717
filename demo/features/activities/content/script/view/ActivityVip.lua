return {show = function() VIPManager:getInstance():createVIPLayer(VIPLAYER_DETAIL) end}
