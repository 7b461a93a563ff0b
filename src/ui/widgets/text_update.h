#pragma once
#include "engine/scene/ref.h"
#include "foundation/time/owned_frame.h"

/// A text whose end grows by a character at a time and then starts anew: "Wait", "Wait.", "Wait.."
class TextUpdate {
public:
    TextUpdate(std::string text, std::string add, float speed);

    void Update(); // each frame
    std::string GetCurrent() const { return text + add.substr(0, current); }

private:
    std::string text, add;
    float speed; // seconds for each character
    float totalTime = 0;
    size_t current = 0; // how much of `add` is shown, in bytes
};

/// The same, running by itself from `Begin` to `End`.
class AutoTextUpdate : public TextUpdate, public Referable {
public:
    AutoTextUpdate(const std::string& text, const std::string& add, float speed);
    ~AutoTextUpdate() { End(); }

    void Begin(std::function<void(const std::string& text)> action);
    bool UpdateByFrame();
    void End();

private:
    XTools::OwnedFrame frameUpdate;
    std::function<void(const std::string& text)> action;
};
