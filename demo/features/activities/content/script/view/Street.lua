return {show = function() CShopEnterProxy:getInstancePtr():openPanel() end}
