/*
 * Opens the coat and shirt rules to the scripts. Most calls go straight to CClothesMutex; a rule's
 * XML element is handed out as a copy with a lifetime of its own.
 */
#include <tinyxml2.h>

#include "Classes/avatar/CClothesMutex.h"
#include "engine/anim/Skeleton.h"
#include "engine/script/Binder.h"

// A copy: the manager reads its table anew for each question.
static std::shared_ptr<tinyxml2::XMLElement> ruleOf(CClothesMutex& mutex, int id) {
    const auto* rule = mutex.getXmlNodeByID(id);
    if (!rule) return nullptr;
    auto document = std::make_shared<tinyxml2::XMLDocument>();
    // tinyxml2 nodes belong to one document, so the clone is made for the new one before it is
    // inserted there.
    auto* copy = document->InsertEndChild(rule->DeepClone(document.get()));
    // The pointer leads to the element but shares ownership of the document, which thus lives as
    // long as a script holds the element.
    return {document, copy->ToElement()};
}

BIND(avatar) {
    // init goes through a lambda because the class also takes in Object::init, so its bare name
    // would be ambiguous.
    module.type<CClothesMutex>("CClothesMutex", base<Object>)
        .constructor<>()
        .function<&CClothesMutex::instance>("instance")
        .function<&CClothesMutex::destoryInstance>("destoryInstance")
        .method<[](CClothesMutex& mutex, SkeletonAnimation* skeleton) { mutex.init(skeleton); }>("init")
        .method<&CClothesMutex::adjustMutex>("adjustMutex")
        .method<&CClothesMutex::addShirt>("addShirt")
        .method<&CClothesMutex::deleteShirt>("deleteShirt")
        .method<&CClothesMutex::addCoat>("addCoat")
        .method<&CClothesMutex::deleteCoat>("deleteCoat")
        .method<&CClothesMutex::setCurClothesMutex>("setCurClothesMutex")
        .method<&CClothesMutex::getCurShirt>("getCurShirt")
        .method<&CClothesMutex::getCurMutexState>("getCurMutexState")
        .method<&CClothesMutex::clear>("clear")
        .method<ruleOf>("getXmlNodeByID")
        .method<[](CClothesMutex&, std::vector<int>& list, const std::string& text, char separator) {
            CClothesMutex::slipt(list, text, separator);
        }>("slipt", returnsTexts);
}
