#include "player/Tour.h"

#include <filesystem>
#include <iostream>
#include <optional>
#include <sstream>
#include <thread>

#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "engine/ui/Layout.h"

namespace {

constexpr float kFrame = 1 / 60.f;

// "tour.txt" in the content: what a player does, one step a line.
//
//   until TAGS       wait until this node is shown, as tags from the running scene down: 103/4/1
//   wait SECONDS
//   tap TAGS|X,Y     a node's middle, or a place in design units; X,Yb above the lower edge of the screen, X,Yt below
//   the
//                    upper one
//   drag X,Y X,Y
//   type TEXT
//   size WIDTHxHEIGHT
//   picture NAME
class Tour {
public:
    Tour(View& view, std::string folder) : view_(view), folder_(std::move(folder)) {
        std::error_code ignored;
        std::filesystem::create_directories(folder_, ignored);
    }

    bool play(const std::string& steps) {
        std::istringstream lines(steps);
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            std::istringstream words(line);
            std::string step;
            if (!(words >> step) || step[0] == '#') continue;
            std::string what;
            std::getline(words >> std::ws, what);
            if (!run(step, what)) {
                std::cerr << "tour.txt, line " << number << ": " << line << ": not possible\n";
                picture("stuck");
                return false;
            }
        }
        return true;
    }

    void frames(int count) {
        for (int i = 0; i < count; ++i) {
            director().runFrame(kFrame);
            view_.present();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // servers answer in real time
        }
    }

    bool picture(const std::string& name) {
        std::string path = folder_ + "/" + name + ".png";
        if (!view_.readPicture().savePng(path)) return false;
        std::cout << path << "\n";
        return true;
    }

private:
    bool run(const std::string& step, const std::string& what) {
        if (step == "wait") return frames(static_cast<int>(std::atof(what.c_str()) / kFrame)), true;
        if (step == "until") return waitFor(what);
        if (step == "picture") return picture(what);
        if (step == "type") return view_.typeText(what), frames(2), true;
        if (step == "tap") {
            Point point;
            if (!find(what, point)) return false;
            return touch(point, point), true;
        }
        if (step == "drag") {
            Point from, to;
            auto space = what.find(' ');
            if (space == std::string::npos || !find(what.substr(0, space), from) || !find(what.substr(space + 1), to))
                return false;
            return touch(from, to), true;
        }
        int width = 0, height = 0;
        if (step == "size" && std::sscanf(what.c_str(), "%dx%d", &width, &height) == 2 && width > 0 && height > 0)
            return view_.resize(width, height), frames(2), true;
        return false;
    }

    static Node* nodeAt(const std::string& tags) {
        Node* node = director().getRunningScene();
        std::istringstream parts(tags);
        for (std::string tag; node && std::getline(parts, tag, '/');)
            node = node->getChildByTag(std::atoi(tag.c_str()));
        return node;
    }

    bool waitFor(const std::string& tags) {
        for (int i = 0; i < 30 * 60; ++i) {
            if (Node* node = nodeAt(tags); node && node->isShown()) return true;
            frames(1);
        }
        return false;
    }

    static bool find(const std::string& what, Point& point) {
        char edge = 0;
        if (std::sscanf(what.c_str(), "%f,%f%c", &point.x, &point.y, &edge) >= 2) {
            float bottom = director().getVisibleOrigin().y;
            if (edge == 'b') point.y = bottom + point.y;
            if (edge == 't') point.y = bottom + director().getVisibleSize().height - point.y;
            return true;
        }
        Node* node = nodeAt(what);
        if (!node || !node->isShown()) return false;
        point = node->getWorldBoundingBox().middle();
        return true;
    }

    void touch(Point from, Point to) {
        view_.touchBegan(0, director().toView(from));
        frames(2);
        if (!(from == to)) {
            constexpr int kSteps = 20;
            for (int i = 1; i <= kSteps; ++i) {
                view_.touchMoved(0, director().toView(from + (to - from) * (static_cast<float>(i) / kSteps)));
                frames(1);
            }
        }
        view_.touchEnded(0, director().toView(to));
        frames(2);
    }

    View& view_;
    std::string folder_;
};

}  // namespace

bool playTour(View& view, const std::string& folder, const std::string& layout) {
    Tour tour(view, folder);
    if (layout.empty()) return tour.play(Files::get().getFileContent("tour.txt"));
    tour.frames(3);
    return tour.picture(layout);
}

// What the game fills in shows its tag.
static void fillIn(Node* node) {
    std::string tag = std::to_string(node->getTag());
    auto* label = dynamic_cast<Label*>(node);
    auto* sprite = dynamic_cast<Sprite*>(node);
    if (label && label->getString().empty() && node->getTag() != Node::kNoTag) label->setString(tag);
    if (sprite && !sprite->getFrame()) sprite->setPicture(tag);
    for (const auto& child : node->getChildren()) fillIn(child);
}

// Of all that can be seen.
static std::optional<Rect> boxAround(const Node* node) {
    std::optional<Rect> box;
    if (dynamic_cast<const Tinted*>(node)) box = node->getWorldBoundingBox();
    for (const auto& child : node->getChildren())
        if (auto part = boxAround(child)) box = box ? box->merged(*part) : part;
    return box;
}

void showLayout(const std::string& name) {
    director().getView()->setDesignResolution(640, 1136);
    auto* scene = Scene::create();
    scene->addChild(ColorLayer::create({214, 226, 235, 255}));
    if (Node* root = readLayout(name)) {
        fillIn(root);
        scene->addChild(root);
        // Where it belongs is up to whoever uses it: in the middle it can be seen.
        if (auto box = boxAround(root)) root->setPosition(root->getPosition() + Point(320, 568) - box->middle());
    } else {
        std::cerr << "There is no layout " << name << "\n";
    }
    director().replaceScene(scene);
}
