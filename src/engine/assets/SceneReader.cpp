/*
 * Builds object trees and scenes from XML. A reader walks the elements, makes an object for each
 * "object" element and a component for each element named like a class, and remembers the
 * components. When everything is made, it binds their fields, looking up objects in the tree and
 * assets in the bundles. Mistakes are collected or logged, and reading goes on. A scene can be
 * prepared in steps that load its models and assets ahead; its objects are woken once all of them
 * are bound.
 */
#include "engine/assets/SceneReader.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <pugixml.hpp>
#include <unordered_map>

#include "engine/assets/Resources.h"
#include "engine/core/Lifecycle.h"
#include "engine/core/Log.h"
#include "engine/drawing/Model.h"

namespace engine {

using Element = pugi::xml_node;

namespace {

// One text being read: first all objects and components are made, then their fields are bound, because a
// field may refer to any of them.
class TreeReader : public Binder {
public:
    // With null the mistakes go to the log instead.
    explicit TreeReader(std::vector<Mistake>* mistakes) : mistakes(mistakes) {}

    Object& Make(Element element, Object* parent);
    void BindAll();
    void Report(Element element, const std::string& text) const;

    Ref<Object> FindObject(std::string_view path) override;
    AssetRef<Asset> FindAsset(std::string_view path, const std::type_info& type) override;

    std::vector<Object*> roots;

private:
    void MakeComponent(Element element, Object& object);
    void Place(Element element, Object& object);
    void Bind(Component& component, Element element);
    void ReadField(Component& component, const FieldInfo& field, std::string text, Element element);
    Ref<Object> Step(const Object& from, std::string_view step) const;
    Ref<Object> Follow(Ref<Object> from, std::string_view path) const;

    // The element is a handle into the XML document, which must therefore live until BindAll is
    // done.
    struct Unbound {
        Component* component;
        Element element;
    };
    std::vector<Unbound> unbound;
    // The keys are views, so the names of objects must stay put while the text is read.
    std::unordered_map<std::string_view, Object*> byName;  // null where several have the name
    // Bind sets it for each component before any of its fields is read.
    const Object* nearby = nullptr;                        // where the search for an object starts
    std::vector<Mistake>* mistakes;
};

}  // namespace

void TreeReader::Report(Element element, const std::string& text) const
{
    std::string source;
    // The nearest element that tells its source counts, from the faulty one upwards.
    for (Element up = element; up && source.empty(); up = up.parent()) source = up.attribute(sourceAttribute).value();
    if (mistakes)
        mistakes->push_back({source, text});
    else
        LogError((source.empty() ? "object " + std::string(element.attribute("name").value()) : source) + ": " + text);
}

// ---- objects

bool IsClassName(std::string_view element)
{
    // One capital letter anywhere is enough: "Canvas" is a class, "object" and "model" are not.
    // Text between elements has an empty name and is none either.
    return std::ranges::any_of(element, [](unsigned char letter) { return std::isupper(letter); });
}

// Canvases and what has a size are rectangles, and so is all below them.
static bool IsFlat(Element element, const Object* parent)
{
    return (parent && parent->HasRect()) || element.child("Canvas") || element.attribute("size") ||
           element.attribute("anchor") || element.attribute("fill");
}

// The order matters: the layer is inherited first, Place may then replace it, and the children
// come last because they take layer and flatness from the finished parent.
Object& TreeReader::Make(Element element, Object* parent)
{
    std::string name = element.attribute("name").value();
    // An object without a name is called after its first child: one that starts with <Canvas>
    // becomes "Canvas".
    if (name.empty() && element.first_child()) name = element.first_child().name();

    Object& object = IsFlat(element, parent) ? Object::CreateUI(name, parent) : Object::Create(name, parent);
    if (!parent) roots.push_back(&object);
    // The second object of a name turns the entry to null, and it stays null for later ones, so
    // Step knows that it has to search.
    if (const auto [named, b_first] = byName.try_emplace(object.GetName(), &object); !b_first) named->second = nullptr;
    // The UI keeps its own layer where it hangs on something of the world.
    if (parent && parent->HasRect() == object.HasRect()) object.layer = parent->layer;
    Place(element, object);

    for (Element child : element.children()) {
        if (IsClassName(child.name()))
            MakeComponent(child, object);
        else if (std::strcmp(child.name(), "object") == 0)
            Make(child, &object);
        else if (std::strcmp(child.name(), "model") == 0)
            AddModel(object, child, [this](Element wrong, const std::string& text) { Report(wrong, text); });
        else if (child.type() == pugi::node_element)
            Report(child, "unknown element <" + std::string(child.name()) + ">");
    }
    return object;
}

// One number for all, or as many as there are components.
static bool ReadComponents(std::string_view text, float* numbers, int least, int most)
{
    // Tries the smaller counts first. This relies on ReadFloats refusing a text that has more
    // numbers than asked for; otherwise three numbers would be taken as two.
    for (int count = least; count <= most; ++count)
        if (ReadFloats(text, numbers, count)) return true;
    return false;
}

static bool ReadFill(std::string_view text, Rect& rect)
{
    float edges[4];  // left, top, right, bottom
    if (ReadFloats(text, edges, 1))
        edges[1] = edges[2] = edges[3] = edges[0];
    else if (!ReadFloats(text, edges, 4))
        return false;
    const auto [left, top, right, bottom] = edges;
    rect.anchorMin = {0, 0};
    rect.anchorMax = {1, 1};
    rect.sizeDelta = {-left - right, -top - bottom};
    rect.anchored = {left * (1 - rect.pivot.x) - right * rect.pivot.x,
                     bottom * (1 - rect.pivot.y) - top * rect.pivot.y};
    return true;
}

// Two numbers are one point for both corners, four are the lower and then the upper corner.
static bool ReadAnchor(std::string_view text, Rect& rect)
{
    float sides[4];
    if (ReadFloats(text, sides, 2))
        rect.anchorMin = rect.anchorMax = {sides[0], sides[1]};
    else if (ReadFloats(text, sides, 4)) {
        rect.anchorMin = {sides[0], sides[1]};
        rect.anchorMax = {sides[2], sides[3]};
    } else
        return false;
    // Along a stretched axis the rectangle fills the span between its anchors, unless "size",
    // which is read later, says otherwise. Anchors 0, 0.5 and 1, 0.5 clear the width and keep the
    // height.
    if (rect.anchorMin.x != rect.anchorMax.x) rect.sizeDelta.x = 0;
    if (rect.anchorMin.y != rect.anchorMax.y) rect.sizeDelta.y = 0;
    return true;
}

namespace {

// The words change a copy of the rectangle, which Place writes back once at the end; layer, tag,
// position and the like go straight to the object.
struct Placing {
    Object& object;
    Rect rect;
};

// `read` returns false for a text it cannot use, and Place reports it.
struct PlacementWord {
    const char* name;
    bool (*read)(Placing& placing, std::string_view text);
};

}  // namespace

// In the order in which they count, whatever the order in the file.
static const PlacementWord placementWords[] = {
    {"name", [](Placing&, std::string_view) { return true; }},
    {"layer",
     [](Placing& p, std::string_view text) {
         const int layer = Layers::ByName(text);
         // An unknown layer leaves the inherited one in place.
         if (layer >= 0) p.object.layer = uint8_t(layer);
         return layer >= 0;
     }},
    {"tag",
     [](Placing& p, std::string_view text) {
         p.object.tag = text;
         return true;
     }},
    {"pivot", [](Placing& p, std::string_view text) { return ReadFloats(text, &p.rect.pivot.x, 2); }},
    {"anchor", [](Placing& p, std::string_view text) { return ReadAnchor(text, p.rect); }},
    {"fill", [](Placing& p, std::string_view text) { return ReadFill(text, p.rect); }},
    {"size", [](Placing& p, std::string_view text) { return ReadFloats(text, &p.rect.sizeDelta.x, 2); }},
    {"at",
     [](Placing& p, std::string_view text) {
         Vec3 position{0};
         // A flat object may leave out the depth, which then stays 0; others need all three
         // numbers.
         if (!ReadComponents(text, &position.x, p.object.HasRect() ? 2 : 3, 3)) return false;
         // Replaces the offset that "fill" worked out, because "at" comes later in the table.
         p.rect.anchored = position;
         p.object.SetLocalPosition(position);
         return true;
     }},
    {"turn",
     [](Placing& p, std::string_view text) {
         Vec3 degrees{0};
         // A single number turns about the z axis, three are the angles for x, y and z.
         if (!ReadFloats(text, &degrees.z, 1) && !ReadFloats(text, &degrees.x, 3)) return false;
         p.object.SetLocalEuler(degrees);
         return true;
     }},
    {"scale",
     [](Placing& p, std::string_view text) {
         Vec3 scale{1};
         if (ReadFloats(text, &scale.x, 1))
             scale = Vec3(scale.x);
         else if (!ReadFloats(text, &scale.x, 3))
             return false;
         p.object.SetLocalScale(scale);
         return true;
     }},
    {"active",
     [](Placing& p, std::string_view text) {
         // Any other word switches the object on, but is still reported.
         p.object.SetActive(text != "false");
         return text == "false" || text == "true";
     }},
    {sourceAttribute, [](Placing&, std::string_view) { return true; }},
};

// "name" and the source attribute are in the table although reading them does nothing; without
// them Place would report them as unknown.
bool IsPlacement(std::string_view attribute)
{
    return std::ranges::find(placementWords, attribute, &PlacementWord::name) != std::end(placementWords);
}

void TreeReader::Place(Element element, Object& object)
{
    // Starts from the rectangle the object already has, so that what the element does not mention
    // is kept.
    Placing placing{object, object.GetRect()};
    for (const PlacementWord& word : placementWords) {
        const pugi::xml_attribute attribute = element.attribute(word.name);
        if (attribute && !word.read(placing, attribute.value()))
            Report(element, std::string(word.name) + "=\"" + attribute.value() + "\" cannot be read");
    }
    if (object.HasRect()) object.SetRect(placing.rect);

    for (const pugi::xml_attribute attribute : element.attributes())
        if (!IsPlacement(attribute.name())) Report(element, "objects have no " + std::string(attribute.name()));
}

// ---- components

void TreeReader::MakeComponent(Element element, Object& object)
{
    const ClassInfo* type = FindClass(element.name());
    // The element is skipped, and the rest of the tree is still built.
    if (!type) return Report(element, "there is no class " + std::string(element.name()));

    Component& component = Lifecycle::MakeComponent(*type, object);
    if (!element.attribute("enabled").as_bool(true)) Lifecycle::TurnOffAsleep(component);
    // Its fields have to wait: they may refer to objects further down in the text.
    unbound.push_back({&component, element});
}

void TreeReader::BindAll()
{
    for (const Unbound& entry : unbound) Bind(*entry.component, entry.element);
}

void TreeReader::Bind(Component& component, Element element)
{
    const ClassInfo& type = component.GetClass();
    // FindObject starts its search here, so this must be set before the first field is read.
    nearby = component.object.Get();
    for (const pugi::xml_attribute attribute : element.attributes()) {
        const std::string_view name = attribute.name();
        // MakeComponent has dealt with "enabled", and the source just serves reports.
        if (name == "enabled" || name == sourceAttribute) continue;
        if (const FieldInfo* field = type.Field(name))
            ReadField(component, *field, attribute.value(), element);
        else
            Report(element, type.name + " has no field " + std::string(name));
    }

    // References that the element leaves out find their object by the field's name: a field
    // "title" takes the object "title" below, a list "heads" all children of "heads". An attribute
    // that is there but empty prevents this search and leaves the field alone.
    for (const FieldInfo& field : type.fields) {
        if (!field.type->b_reference || element.attribute(field.name.c_str())) continue;
        const Ref<Object> namesake = nearby->Find(field.name);
        if (namesake)
            ReadField(component, field, field.type->b_list ? field.name + "/*" : field.name, element);
        else if (!field.b_optional)
            Report(element, type.name + "." + field.name + " finds no object of its name below it");
    }
}

void TreeReader::ReadField(Component& component, const FieldInfo& field, std::string text, Element element)
{
    // "heads/*" stands for all children of "heads".
    if (text.ends_with("/*") && field.type->b_list) {
        const std::string above = text.substr(0, text.size() - 2);
        const Ref<Object> parent = FindObject(above);
        text.clear();
        // Three children make "heads/[0], heads/[1], heads/[2]". Indices rather than names keep
        // children with equal names apart. Without children the text stays empty and the field is
        // left as it is.
        for (int i = 0; parent && i < parent->ChildCount(); ++i)
            text += (i ? ", " : "") + above + "/[" + std::to_string(i) + "]";
        if (!parent) text = above;  // to be reported as missing
    }
    // An empty text leaves the field as it is, so that kit parts can pass on what nobody gave them.
    if (!field.type->read(field.In(&component), text, *this) && !text.empty())
        Report(element, component.GetClass().name + "." + field.name + " cannot be \"" + text + "\"");
}

// ---- what fields refer to

// A step of a path: "[2]" is a child's index, a name is looked for at any depth.
Ref<Object> TreeReader::Step(const Object& from, std::string_view step) const
{
    int index = 0;
    // An index outside the children finds nothing; brackets around something that is no number are
    // taken as a name.
    if (step.starts_with('[') && step.ends_with(']') && ReadNumber(step.substr(1, step.size() - 2), index))
        return index >= 0 && index < from.ChildCount() ? from.Child(index) : nullptr;
    // A direct child goes before a deeper object of the same name.
    if (const Ref<Object> child = from.FindChild(step)) return child;
    // A name that one object alone has in this text needs no search: either that object lies below
    // `from`, or the step fails. Names that are shared, or that Make did not note, go on to the
    // full search.
    if (const auto named = byName.find(step); named != byName.end() && named->second)
        return named->second != &from && named->second->IsBelow(from) ? named->second : nullptr;
    return from.Find(step);
}

// Takes one step for each part: "panel/[1]" finds "panel" below `from`, then its second child. An
// empty path gives `from` itself, which FindObject uses for roots.
Ref<Object> TreeReader::Follow(Ref<Object> from, std::string_view path) const
{
    while (from && !path.empty()) {
        const size_t end = std::min(path.find('/'), path.size());
        from = Step(*from, path.substr(0, end));
        // The last part has no slash behind it, so the cut is limited to what is left.
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return from;
}

// The nearest of that name: below the component's object, else below the next above it, and so on.
Ref<Object> TreeReader::FindObject(std::string_view path)
{
    constexpr std::string_view templateMark = "template:";
    if (path.starts_with(templateMark)) return Resources::GetTemplate(path.substr(templateMark.size()));
    if (path.empty()) return nullptr;
    if (path == ".") return const_cast<Object*>(nearby);

    // For "title" asked from a button in a panel, this looks below the button, at the button's own
    // name, then below the panel, and so on up to the root.
    for (const Object* from = nearby; from; from = from->Parent().Get()) {
        if (const Ref<Object> found = Follow(const_cast<Object*>(from), path)) return found;
        if (from->GetName() == path) return const_cast<Object*>(from);
    }
    // The other trees of a scene come last. Here a path may begin with a root's name: "Menu/title"
    // looks for "title" below "Menu", and "Menu" alone is the root itself.
    const std::string_view first = path.substr(0, path.find('/'));
    for (Object* root : roots) {
        const bool b_named = root->GetName() == first;
        const std::string_view rest = b_named ? path.substr(std::min(first.size() + 1, path.size())) : path;
        if (const Ref<Object> found = Follow(root, rest)) return found;
    }
    return nullptr;
}

AssetRef<Asset> TreeReader::FindAsset(std::string_view path, const std::type_info& type)
{
    return Resources::Get(path, type);
}

// ---- whole texts

static Element Parse(pugi::xml_document& document, std::string_view text, const TreeReader& reader)
{
    // The parser copies the text, so the caller may let go of it afterwards.
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    // Reading goes on with what was parsed up to the fault, perhaps an empty element, which has no
    // attributes or children.
    if (!result) reader.Report({}, std::string("this is no XML: ") + result.description());
    return document.document_element();
}

// Gives back an object even for a faulty text, so callers that care must look at `mistakes`. The
// tree is bound but not woken.
Object& BuildTree(std::string_view text, std::vector<Mistake>* mistakes)
{
    TreeReader reader(mistakes);
    pugi::xml_document document;
    Object& root = reader.Make(Parse(document, text, reader), nullptr);
    reader.BindAll();
    return root;
}

static std::vector<Object*> MakeScene(Element scene, TreeReader& reader)
{
    for (Element element : scene.children("object")) reader.Make(element, nullptr);
    // Bound once, after all roots are made, because fields may refer to objects in other trees of
    // the scene.
    reader.BindAll();
    return reader.roots;
}

std::vector<Object*> BuildScene(std::string_view text, std::vector<Mistake>* mistakes)
{
    TreeReader reader(mistakes);
    pugi::xml_document document;
    return MakeScene(Parse(document, text, reader), reader);
}

// Without the steps that load ahead; the build parses the text itself and fetches assets as it
// binds.
void BuildScene(std::string_view text) { SceneOf("", std::string(text)).build(); }

// What the fields below an element name as "bundle/asset". Paths of objects look alike, and find nothing.
static void TakeAssets(Element object, std::map<std::string_view, AssetRef<Asset>>& taken)
{
    for (const Element child : object.children()) {
        if (std::strcmp(child.name(), "object") == 0) TakeAssets(child, taken);
        if (!IsClassName(child.name())) continue;
        for (const pugi::xml_attribute attribute : child.attributes()) {
            const std::string_view path = attribute.value();
            // "kit/button_main" passes; "template:" references and lists with spaces do not, and
            // are left to the binding.
            const bool b_path = path.find('/') != path.npos && path.find_first_of(" :") == path.npos;
            // The type of the field is not looked at here, so the bundle tries its kinds in turn.
            // A miss is noted as null and not asked for again.
            if (b_path && !taken.contains(path)) taken[path] = Resources::Get<Asset>(path);
        }
    }
}

// Their mistakes are reported when the scene is built.
static void TakeModels(Element object, std::vector<AssetRef<Mesh>>& taken)
{
    for (const Element model : object.children("model")) taken.push_back(ReadModel(model, [](auto&&...) {}));
    for (const Element child : object.children("object")) TakeModels(child, taken);
}

Scenes::Source SceneOf(std::string name, std::string text)
{
    struct Pending {
        std::string text;  // until it is parsed
        pugi::xml_document document;
        TreeReader reader{nullptr};
        // The keys are views into `document`.
        std::map<std::string_view, AssetRef<Asset>> assets;  // held until the scene holds them
        std::vector<AssetRef<Mesh>> models;                  // likewise
    };
    // The functions below share this state, which lives as long as one of them does.
    const auto scene = std::make_shared<Pending>();
    scene->text = std::move(text);

    const auto parse = [scene] {
        // The exchange empties the text, so further calls do nothing and each step may ask for
        // parsing.
        if (!scene->text.empty()) Parse(scene->document, std::exchange(scene->text, {}), scene->reader);
    };
    // Does not parse: before takeModels has run it would find an empty document and take nothing.
    const auto takeAssets = [scene] { TakeAssets(scene->document.document_element(), scene->assets); };
    const auto takeModels = [scene, parse] {
        parse();
        TakeModels(scene->document.document_element(), scene->models);
    };
    // Also works when nothing was loaded ahead. It can run once only, since it empties the
    // document that the reader's elements point into.
    const auto build = [scene, parse] {
        parse();
        const std::vector<Object*> roots = MakeScene(scene->document.document_element(), scene->reader);
        // Not earlier: bundles do not keep assets alive, so without these holders the binding
        // would read them again. The assets go before the document because their keys point into
        // it.
        scene->assets.clear();
        scene->models.clear();
        scene->document.reset();
        // Comes after all trees are bound, so that a component that wakes finds the fields of the
        // others set.
        for (Object* root : roots) Lifecycle::Wake(*root);
    };
    return {std::move(name), build, {takeModels, takeAssets}};
}

}  // namespace engine
