#pragma once
#include <string>

namespace engine {

// A term that turns into text at each use. As a listed field of a component (see Localisation.h) it begins
// with the field's own name as its term.
struct LocalisedString {
    std::string term;

    const std::string& Text() const;  // the term itself when it has no text
    operator const std::string&() const { return Text(); }
};

}  // namespace engine
