// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/MyTools.h"

void MyTools::setNewStoryNpcBy(virtualPlayer*, const Array*) { PENDING(); }
void MyTools::addSourceLoadingLayer(const Method<>&, const std::vector<std::string>&, const std::vector<std::string>&,
                                    float, const std::string&) {
    PENDING();
}
void MyTools::addSourceLoadingLayerAfterPercent(float, const std::string&) { PENDING(); }
