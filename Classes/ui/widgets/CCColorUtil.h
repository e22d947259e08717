#pragma once

class NineSlice;
class SkeletonAnimation;
class Sprite;
class SpriteBatch;

// Draws a picture in grey, and again in its colours.
class CCColorUtil {
public:
    static void addGray(Sprite* sprite);
    static void addGray(NineSlice* picture);
    static void addGray(SpriteBatch* batch);
    static void addGray(SkeletonAnimation* figure);
    static void removeGray(Sprite* sprite);
    static void removeGray(NineSlice* picture);
    static void removeGray(SpriteBatch* batch);
    static void removeGray(SkeletonAnimation* figure);
};
