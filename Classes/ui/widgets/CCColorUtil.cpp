#include "Classes/ui/widgets/CCColorUtil.h"

#include "engine/anim/Skeleton.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Shader.h"
#include "engine/draw/Sprite.h"

static void setShader(Node* node, Shader* shader) {
    if (node) node->setShader(shader);
}
static SpriteBatch* batchOf(NineSlice* picture) { return picture ? picture->getBatch() : nullptr; }

void CCColorUtil::addGray(Sprite* sprite) { setShader(sprite, Shader::gray()); }
void CCColorUtil::addGray(NineSlice* picture) { setShader(batchOf(picture), Shader::gray()); }
void CCColorUtil::addGray(SpriteBatch* batch) { setShader(batch, Shader::gray()); }
void CCColorUtil::addGray(SkeletonAnimation* figure) { setShader(figure, Shader::gray()); }
void CCColorUtil::removeGray(Sprite* sprite) { setShader(sprite, Shader::normal()); }
void CCColorUtil::removeGray(NineSlice* picture) { setShader(batchOf(picture), Shader::normal()); }
void CCColorUtil::removeGray(SpriteBatch* batch) { setShader(batch, Shader::normal()); }
void CCColorUtil::removeGray(SkeletonAnimation* figure) { setShader(figure, Shader::normal()); }
