#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"

// A running scene without a window: frames step time and draw nothing.
class Tree : public testing::Test {
protected:
    Tree() { show(Scene::create()); }
    ~Tree() override { destroyDirector(); }

    void frames(int count = 1, float seconds = 0.125f) {
        for (int i = 0; i < count; ++i) director().runFrame(seconds);
    }
    void show(Scene* next) {
        director().replaceScene(next);
        frames();
        scene = next;
    }
    template <class T = Node>
    T* add(T* node) {
        scene->addChild(node);
        return node;
    }

    Scene* scene = nullptr;
};
