/*
 * Turns a short XML source into the full tree it stands for. Read parses the file through Source,
 * puts the file's defaults into a Scope and lets Expand copy the tree into a new document. Expand
 * calls itself for children and leaves loops and uses to ExpandEach and ExpandUse, which come back
 * to it with a new Scope. Parsed files stay in a cache and are not changed by the expansion.
 * Mistakes go to the caller's list and the work goes on.
 */
#include "pack/Includes.h"

#include <algorithm>
#include <cstring>
#include <fstream>
#include <sstream>

#include "engine/text/Numbers.h"

namespace packer {

using engine::sourceAttribute;
using Element = pugi::xml_node;

// The values that `$name` stands for: those of the nearest <each>, then those of the file.
struct Includes::Scope {
    std::map<std::string, std::string> values;
    // This and useScope point to scopes on the stack of calls further out, so a Scope must not
    // outlive the expansion it was made for.
    const Scope* outer = nullptr;
    Element use;                      // what called this file, with the objects that go into <content/>
    const Scope* useScope = nullptr;  // what the values in there mean
    std::string usedIn;               // after the source locations in this file: what has called it
    int depth = 0;

    // Looks here first and then outwards, so an inner loop hides an outer value of the same name.
    // ExpandUse leaves outer null, so a used file does not see the values of its user.
    const std::string* Find(const std::string& name) const
    {
        const auto found = values.find(name);
        if (found != values.end()) return &found->second;
        return outer ? outer->Find(name) : nullptr;
    }
};

void Includes::Report(Element element, const Scope& scope, const std::string& text)
{
    mistakes.push_back({element.attribute(sourceAttribute).value() + scope.usedIn, text});
}

// ---- files

static void NoteSources(pugi::xml_node element, const std::string& file, const std::string& text)
{
    // Elements come in the order of the text, so the lines are counted on from one to the next.
    struct Walker : pugi::xml_tree_walker {
        const std::string &file, &text;
        size_t at = 0;
        int line = 1;
        Walker(const std::string& file, const std::string& text) : file(file), text(text) {}
        bool for_each(pugi::xml_node& node) override
        {
            if (node.type() != pugi::node_element) return true;
            const size_t offset = node.offset_debug();
            // Counting from the last element needs offsets that do not fall, which holds as the
            // walk follows the order of the text. With two newlines before the first element and
            // three more before the next, line goes from 1 to 3 to 6.
            line += int(std::count(text.begin() + at, text.begin() + offset, '\n'));
            at = offset;
            node.append_attribute(sourceAttribute) = (file + ":" + std::to_string(line)).c_str();
            return true;
        }
    } walker(file, text);
    element.traverse(walker);
}

pugi::xml_node Includes::Source(const std::string& file, Element user, const Scope& scope)
{
    // A file that failed leaves an empty document here, so its next use gets an empty element and
    // no second mistake.
    auto& document = sources[file];
    if (document) return document->document_element();

    document = std::make_unique<pugi::xml_document>();
    std::ifstream stream(folder + "/" + file, std::ios::binary);
    if (!stream) {
        Report(user, scope, "there is no " + file);
        return {};
    }
    const std::string text(std::istreambuf_iterator<char>(stream), {});
    const pugi::xml_parse_result result = document->load_buffer(text.data(), text.size());
    if (!result) {
        const auto line =
            1 + std::count(text.begin(), text.begin() + std::min<size_t>(result.offset, text.size()), '\n');
        mistakes.push_back({file + ":" + std::to_string(line), result.description()});
        // The parser keeps what it read before the fault, and the cache must not hand out half a
        // tree.
        document->reset();
        return {};
    }
    NoteSources(*document, file, text);
    return document->document_element();
}

std::unique_ptr<pugi::xml_document> Includes::Read(const std::string& file)
{
    auto result = std::make_unique<pugi::xml_document>();
    Scope scope;
    const Element root = Source(file, {}, scope);
    if (!root) return result;

    for (const pugi::xml_attribute given : root.child("defaults").attributes())
        scope.values[given.name()] = given.value();
    Expand(root, *result, scope);
    return result;
}

// ---- values

std::string Includes::Filled(const char* text, const Scope& scope, Element element)
{
    // An inserted value is not searched again, so a $ within it stays a plain character. A name
    // without a value adds nothing to the text and is reported.
    std::string filled;
    for (const char* at = text; *at; ++at) {
        if (*at != '$') {
            filled += *at;
            continue;
        }
        if (at[1] == '$') {
            filled += *++at;
            continue;
        }
        const bool b_braced = at[1] == '{';
        const char* begin = at + 1 + b_braced;
        const char* end = begin;
        while (std::isalnum(static_cast<unsigned char>(*end)) || *end == '_') ++end;
        const std::string name(begin, end);
        if (const std::string* value = scope.Find(name))
            filled += *value;
        else
            Report(element, scope, "nothing gives $" + name);
        // Ends on the last character used, as the loop itself steps on. In ${a}b the closing brace
        // is at index 3, so at becomes 3 and the next round reads b.
        at = end - 1 + (b_braced && *end == '}');
    }
    return filled;
}

std::vector<std::string> ValuesOf(const std::string& text)
{
    // 0..4 gives 0, 1, 2, 3, 4, and 3..1 an empty list. When either side is no number the text is
    // split at its bars: a||b gives three values, the middle one empty, and an empty text gives
    // one empty value.
    std::vector<std::string> values;
    int first = 0, last = 0;
    const size_t dots = text.find("..");
    if (dots != text.npos && engine::ReadNumber(text.substr(0, dots), first) &&
        engine::ReadNumber(text.substr(dots + 2), last)) {
        for (int i = first; i <= last; ++i) values.push_back(std::to_string(i));
        return values;
    }
    for (size_t from = 0;;) {
        const size_t bar = text.find('|', from);
        values.push_back(text.substr(from, bar - from));
        if (bar == text.npos) return values;
        from = bar + 1;
    }
}

// ---- elements

static bool Is(pugi::xml_node element, const char* name) { return std::strcmp(element.name(), name) == 0; }

void Includes::Expand(Element from, Element to, const Scope& scope)
{
    if (from.type() != pugi::node_element || Is(from, "defaults")) return;
    // Tested after the values are filled in: with look set to main, $look=main becomes main=main
    // and holds. A text without an equals sign holds when it is not empty.
    const auto holds = [&](const char* word) {
        const std::string text = Filled(from.attribute(word).value(), scope, from);
        const size_t equals = text.find('=');
        return equals == text.npos ? !text.empty() : text.substr(0, equals) == text.substr(equals + 1);
    };
    if ((from.attribute("if") && !holds("if")) || (from.attribute("unless") && holds("unless"))) return;

    if (Is(from, "each")) return ExpandEach(from, to, scope);
    if (Is(from, "use")) return ExpandUse(from, to, scope);
    if (Is(from, "content")) {
        // The user's objects are expanded with the user's scope, so their names mean what they
        // mean where they were written. Elements with class names are left to AddInside, which
        // puts them on the root of the file.
        for (const Element child : scope.use.children())
            if (!engine::IsClassName(child.name())) Expand(child, to, *scope.useScope);
        return;
    }

    Element copy = to.append_child(Is(from, "panel") ? "object" : from.name());
    for (const pugi::xml_attribute attribute : from.attributes()) {
        const std::string_view name = attribute.name();
        if (name == "if" || name == "unless") continue;
        std::string value = Filled(attribute.value(), scope, from);
        if (name == sourceAttribute) value += scope.usedIn;
        copy.append_attribute(attribute.name()) = value.c_str();
    }
    for (const Element child : from.children()) Expand(child, copy, scope);
}

using NamedLists = std::vector<std::pair<std::string, std::vector<std::string>>>;

// "x z" and "1 2, 3 4" give x = 1, 3 and z = 2, 4. A short row leaves its last columns short.
static NamedLists ColumnsOf(const std::string& names, const std::string& rows)
{
    NamedLists columns;
    std::istringstream head(names), table(rows);
    for (std::string name; head >> name;) columns.push_back({name, {}});
    for (std::string row; std::getline(table, row, ',');) {
        std::istringstream cells(row);
        for (auto& [name, values] : columns)
            if (std::string cell; cells >> cell) values.push_back(cell);
    }
    return columns;
}

void Includes::ExpandEach(Element each, Element to, const Scope& scope)
{
    NamedLists lists;
    if (const pugi::xml_attribute names = each.attribute("of")) {
        lists = ColumnsOf(names.value(), Filled(each.attribute("in").value(), scope, each));
    } else {
        for (const pugi::xml_attribute list : each.attributes())
            if (std::strcmp(list.name(), sourceAttribute) != 0)
                lists.emplace_back(list.name(), ValuesOf(Filled(list.value(), scope, each)));
    }

    // One index runs through the lists, so they must be equally long. A short row shows up here
    // too: "x z" in "1 2, 3" gives x two values and z one.
    for (const auto& [name, values] : lists)
        if (values.size() != lists[0].second.size())
            return Report(each, scope,
                          name + " has " + std::to_string(values.size()) + " values, " + lists[0].first + " has " +
                              std::to_string(lists[0].second.size()));

    for (size_t i = 0; !lists.empty() && i < lists[0].second.size(); ++i) {
        Scope round;
        // The round sees the values around the loop through outer. The user's objects and scope
        // are passed on so that a content element inside the loop still finds them.
        round.outer = &scope;
        round.use = scope.use;
        round.useScope = scope.useScope;
        round.usedIn = scope.usedIn;
        round.depth = scope.depth;
        for (const auto& [name, values] : lists) round.values[name] = values[i];
        for (const Element child : each.children()) Expand(child, to, round);
    }
}

namespace {
struct UseKind {
    const char* word;
    const char* folder;
};
}  // namespace
static constexpr UseKind useKinds[] = {{"panel", "panels/"}, {"object", "objects/"}, {"shapes", "shapes/"}};

// What stands inside <use>, unless the file has a place of its own for it. Components stand before the objects below.
void Includes::AddInside(Element use, Element root, bool b_objectsToo, const Scope& scope)
{
    // Looked up before anything is added, so that an object of the user is not taken for the
    // file's first. Components moved in front of it keep their order, as each lands behind the one
    // moved before.
    const Element firstObject = root.find_child([](Element child) { return !engine::IsClassName(child.name()); });
    for (const Element child : use.children()) {
        const bool b_component = engine::IsClassName(child.name());
        if (!b_component && !b_objectsToo) continue;
        const Element lastBefore = root.last_child();
        Expand(child, root, scope);
        const bool b_added = root.last_child() != lastBefore;
        if (b_component && b_added && firstObject) root.insert_move_before(root.last_child(), firstObject);
    }
}

void Includes::ExpandUse(Element use, Element to, const Scope& scope)
{
    const auto kind = std::ranges::find_if(useKinds, [&](const UseKind& one) { return bool(use.attribute(one.word)); });
    if (kind == std::end(useKinds)) return Report(use, scope, "names no panel, object or shapes");
    const std::string file = kind->folder + Filled(use.attribute(kind->word).value(), scope, use) + ".xml";
    // The depth counts the uses around this one, so a circle through several files ends as well.
    // The top file has depth 0, and a use is refused from depth 21 on.
    if (scope.depth > 20) return Report(use, scope, file + " uses itself");
    const Element source = Source(file, use, scope);
    if (!source) return;

    Scope inner;
    inner.use = use;
    inner.useScope = &scope;
    // The nearest user stands first. ForgetRepeated in Pack.cpp cuts locations at this wording, so
    // the two must stay the same.
    inner.usedIn = std::string(", used in ") + use.attribute(sourceAttribute).value() + scope.usedIn;
    inner.depth = scope.depth + 1;
    for (const pugi::xml_attribute given : source.child("defaults").attributes())
        if (std::strcmp(given.name(), sourceAttribute) != 0) inner.values[given.name()] = given.value();

    // Values for the file, and the object's own name and placement.
    std::vector<std::pair<const char*, std::string>> placement;
    // Values are filled in with the user's scope. A name among the file's defaults counts as a
    // value even if it is also a placement, and then reaches the root only where the file itself
    // uses it.
    for (const pugi::xml_attribute given : use.attributes()) {
        const std::string_view name = given.name();
        if (name == kind->word || name == "if" || name == "unless" || name == sourceAttribute) continue;
        const std::string value = Filled(given.value(), scope, use);
        if (const auto known = inner.values.find(std::string(name)); known != inner.values.end())
            known->second = value;
        else if (engine::IsPlacement(name))
            placement.emplace_back(given.name(), value);
        else
            Report(use, scope, file + " takes no " + std::string(name));
    }

    Expand(source, to, inner);
    Element root = to.last_child();
    for (const auto& [name, value] : placement) {
        root.remove_attribute(name);
        root.append_attribute(name) = value.c_str();
    }
    const bool b_hasContent = source.find_node([](Element child) { return Is(child, "content"); });
    AddInside(use, root, !b_hasContent, scope);
}

std::string TextOf(Element element, bool b_withSources)
{
    struct Forgetting : pugi::xml_tree_walker {
        bool for_each(Element& at) override
        {
            at.remove_attribute(sourceAttribute);
            return true;
        }
    } forgetting;
    // The caller's tree keeps its locations, as they are removed from a copy. Pack makes stamps
    // from this text: without locations and indentation, a moved line does not count as a change.
    pugi::xml_document copy;
    copy.append_copy(element);
    if (!b_withSources) copy.traverse(forgetting);

    std::ostringstream text;
    copy.save(text, "", pugi::format_raw | pugi::format_no_declaration);
    return text.str();
}

}  // namespace packer
