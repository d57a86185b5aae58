#pragma once
#include "engine/ui/Input.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Text.h"

namespace engine {

// A line that players write. A tap starts writing, a tap elsewhere or the enter key ends it.
class InputField : public Component, public PointerHandler {
public:
    SceneEvent<std::string> changed{*this};  // also when code sets another text
    SceneEvent<std::string> ended{*this};    // the player has finished
    Ref<Label> label;                        // shows the text
    Ref<Label> hint;                         // shown while there is none
    int limit = 0;                           // 16-bit units at most, 0 for any number
    bool b_secret = false;                   // shows dots: for passwords

    const std::string& GetText() const { return text; }
    void SetText(std::string newText);

    static Ref<InputField> Focused();  // the one being written in
    void Focus();
    void Leave();

private:
    bool Handles(PointerEvent::Kind kind) const override { return kind == PointerEvent::click; }
    void OnPointer(const PointerEvent& event) override;
    void OnCreated() override;
    void OnFrame() override;
    void OnSwitchedOff() override { Leave(); }
    void Type(const std::string& typed);
    void PressKey(TextKey key);
    void ShowText();
    void ShowPart(const std::string& line, int cursorAt);  // what fits of it, with the cursor

    std::string text;
    size_t cursor = 0;   // in bytes
    int firstShown = 0;  // character
    Ref<Object> mark;    // shows the cursor
    static const Class<InputField> listed;
};

}  // namespace engine
