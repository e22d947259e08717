#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Touch.h"

class EditBox;

// The drawing surface with its input: a window, or the same without a display.
class View {
public:
    struct Options {
        int width = 640, height = 1136;  // pixels
        bool hidden = false;             // no window: draws off screen, for tests and pictures
        std::string title;
    };
    // Null, with a log line, when there is no way to draw.
    static std::unique_ptr<View> open(const Options& options);
    virtual ~View() = default;

    Size getFrameSize() const { return frameSize_; }
    virtual void resize(int width, int height) = 0;

    // The design is `width` units wide on every window; a wider one than the design crops the height, a taller one shows
    // more above and below, so that the visible origin becomes negative.
    void setDesignResolution(float width, float height);
    Size getDesignSize() const { return designSize_; }
    Rect getVisibleRect() const;
    float getPixelsPerUnit() const { return frameSize_.width / designSize_.width; }
    Point toWindow(Point viewPoint) const;
    Point toView(Point windowPoint) const;

    virtual void present() = 0;
    bool isClosed() const { return closed_; }

    // Input waits here until the frame hands it on. The window calls these, tests and tours too. Points are view points.
    void touchBegan(int finger, Point point);
    void touchMoved(int finger, Point point);
    void touchEnded(int finger, Point point);
    void touchCancelled(int finger);

    // The keyboard writes into this box; null closes it.
    void setEditing(EditBox* box);
    EditBox* getEditing() const { return editing_; }
    void typeText(const std::string& text);  // what the keyboard delivers
    void typeBackspace();
    void typeReturn();
    void deliverInput();  // the frame loop's part

    virtual Image readPicture() = 0;  // the frame drawn last, upright

protected:
    virtual void pollWindow() {}  // turns the window's events into input
    virtual void showKeyboard(bool /*shown*/) {}
    Size frameSize_{640, 1136};
    bool closed_ = false;

private:
    Size designSize_{640, 1136};
    std::vector<std::function<void()>> input_;
    std::map<int, Ref<Touch>> fingers_;
    EditBox* editing_ = nullptr;
};
