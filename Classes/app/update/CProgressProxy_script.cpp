#include "Classes/app/update/CPanelProgress.h"
#include "Classes/app/update/CProgressProxy.h"
#include "engine/script/Binder.h"

BIND(app) {
    module.type<CProgressProxy>("CProgressProxy", base<CProxyBase>)
        .constructor<>()
        .function<&CProgressProxy::getInstancePtr>("getInstancePtr")
        .function<&CProgressProxy::destoryInstance>("destoryInstance")
        .method<[](CProgressProxy& proxy, Node* parent) -> CPanelBase* { return proxy.getOrCreate(parent); }>(
            "getOrCreate")
        .method<[](CProgressProxy& proxy, Node* parent, const std::string& tip) -> CPanelBase* {
            return proxy.getOrCreate(parent, tip);
        }>("getOrCreate", returnsTexts)
        .method<&CProgressProxy::close>("close");
}
