#include "engine/anim/Armature.h"
#include "engine/anim/Skeleton.h"
#include "engine/script/Binder.h"

BIND(engine) {
    module.type<Armature>("Armature", base<TintedNode>)
        .function<&Armature::create>("create")
        .method<&Armature::play>("play", defaults<-1, -1, -1, 10000>)
        .method<&Armature::stop>("stop")
        .method<&Armature::hasMovement>("hasMovement")
        .method<&Armature::getCurrentMovement>("getCurrentMovement")
        .method<&Armature::setMovementCallback>("setMovementCallback");

    module.type<SkeletonAtlas>("SkeletonAtlas", base<Object>);
    module.type<SkeletonData>("SkeletonData", base<Object>);
    module.type<SkeletonRenderer>("SkeletonRenderer", sealedBase<TintedNode>)
        .function<&SkeletonRenderer::createWithData>("createWithData")
        .function<&SkeletonRenderer::createWithFile>("createWithFile")
        .method<&SkeletonRenderer::setToSetupPose>("setToSetupPose")
        .method<&SkeletonRenderer::setBonesToSetupPose>("setBonesToSetupPose")
        .method<&SkeletonRenderer::setSlotsToSetupPose>("setSlotsToSetupPose")
        .method<&SkeletonRenderer::setSlotVisible>("setSlotVisible")
        .method<&SkeletonRenderer::setDrawOrder>("setDrawOrder")
        .method<&SkeletonRenderer::sortDrawOrder>("sortDrawOrder")
        .method<&SkeletonRenderer::setSkin>("setSkin")
        .method<[](SkeletonRenderer& figure, const std::string& slot, const std::string& attachment) {
            return figure.setAttachment(slot, attachment);
        }>("setAttachment")
        .method<[](SkeletonRenderer& figure, const std::string& slot, const std::string& attachment, bool later) {
            return figure.setAttachment(slot, attachment, later);
        }>("setAttachment")
        .method<&SkeletonRenderer::isItemAttachmentLoaded>("isItemAttachmentLoaded")
        .method<&SkeletonRenderer::setAttachmentBySkin>("setAttachmentBySkin")
        .method<&SkeletonRenderer::setOpacityModifyRGB>("setOpacityModifyRGB")
        .method<&SkeletonRenderer::isOpacityModifyRGB>("isOpacityModifyRGB")
        .also<Tinted>();
    module.type<SkeletonAnimation>("SkeletonAnimation", base<SkeletonRenderer>)
        .function<&SkeletonAnimation::createWithFile>("createWithFile")
        .function<&SkeletonAnimation::createAtlasFormFile>("createAtlasFormFile", returnsTexts)
        .method<&SkeletonAnimation::setMix>("setMix");
}
