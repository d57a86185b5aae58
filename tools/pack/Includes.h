#pragma once
#include <map>
#include <memory>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "engine/assets/SceneReader.h"

namespace packer {

// Reads the XML sources and resolves what makes them short. Every element of the result carries the location
// where it was written.
//
//     <use panel="kit/button" name="btn_go" text="L_go"/>   panels/kit/button.xml with these values
//     <use object="models/tank" colour="#3f78c9"/>          the same for objects/models/tank.xml,
//     <use shapes="chest"/>                                 and in pictures for shapes/chest.xml
//     <defaults text="" look="other"/>                      in such a file: what it takes
//     <content/>                                            in such a file: where the user's own objects go
//     <each i="0..4" x="-9|-3|3|9|12">...</each>            once for each value
//     <each of="x z" in="-9 5, 3 0.8">...</each>            the same, written row by row
//     if="$icon"  unless="$look=main"                       only with a text there; not when both are the same
//     $text or ${text}                                      a value; $$ is a plain $
class Includes {
public:
    Includes(std::string folder, std::vector<engine::Mistake>& mistakes) : folder(std::move(folder)), mistakes(mistakes)
    {
    }

    // A file below the folder, such as "panels/kit/button.xml". Empty when it cannot be read.
    std::unique_ptr<pugi::xml_document> Read(const std::string& file);

private:
    struct Scope;
    using Element = pugi::xml_node;

    Element Source(const std::string& file, Element user, const Scope& scope);
    void Expand(Element from, Element to, const Scope& scope);
    void ExpandEach(Element each, Element to, const Scope& scope);
    void ExpandUse(Element use, Element to, const Scope& scope);
    void AddInside(Element use, Element root, bool b_objectsToo, const Scope& scope);
    std::string Filled(const char* text, const Scope& scope, Element element);
    void Report(Element element, const Scope& scope, const std::string& text);

    std::string folder;
    std::vector<engine::Mistake>& mistakes;
    std::map<std::string, std::unique_ptr<pugi::xml_document>> sources;
};

// The text of an element, without the source locations unless they are wanted.
std::string TextOf(pugi::xml_node element, bool b_withSources = false);

// "a|b|c", or "0..4" for the numbers in between.
std::vector<std::string> ValuesOf(const std::string& text);

}  // namespace packer
