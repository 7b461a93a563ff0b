#pragma once
#include "engine/reflection/reflect.h"

/// A text of a table: the source and what the player sees of it.
struct LangText {
    std::string lang;                // the source, in Chinese
    Shared<const std::string> shown; // null: the source itself

    const std::string& text() const { return shown ? *shown : lang; }
    operator const std::string&() const { return text(); }
    operator std::string_view() const { return text(); }
    friend const std::string& toText(const LangText& text) { return text.text(); }
    friend bool operator==(const LangText& a, std::string_view b) { return a.text() == b; }
    REFLECT(LangText, lang, shown)
};

DESCRIBED_ONCE(LangText);
