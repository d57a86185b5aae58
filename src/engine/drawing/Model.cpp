/*
 * Builds meshes from XML descriptions. `AddModel` gives an object a renderer, and `ReadModel`
 * looks for a living mesh with the same text before `PutTogether` builds one. There each element
 * is looked up by name in `solidKinds`, and its function reads the attributes through a Solid and
 * adds shapes to the growing mesh. Mistakes go to `report` and do not stop the reading. The static
 * memory in here is not locked, so models must be read by one thread at a time.
 */
#include "engine/drawing/Model.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <map>
#include <pugixml.hpp>
#include <sstream>

#include "engine/core/Lifecycle.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Shapes.h"

namespace engine {

namespace {
// One body of a model with its attributes. What is missing keeps its default, what cannot be read is reported.
class Solid {
public:
    Solid(pugi::xml_node element, const ReportMistake& report) : element(element), report(report) {}

    float Number(const char* name, float otherwise) const
    {
        float number = otherwise;
        Read(name, [&](std::string_view text) { return ReadFloats(text, &number, 1); });
        return number;
    }
    int Count(const char* name, int otherwise, int least, int most) const
    {
        // A fraction is cut off and the result kept in range without a report: a star with
        // points="40" gets 32.
        return std::clamp(int(Number(name, float(otherwise))), least, most);
    }
    Vec3 Numbers(const char* name, Vec3 otherwise) const
    {
        Vec3 numbers = otherwise;
        Read(name, [&](std::string_view text) { return ReadFloats(text, &numbers.x, 3); });
        return numbers;
    }
    std::vector<Vec2> Positions(const char* name, size_t least) const
    {
        std::vector<Vec2> positions;
        Read(name, [&](std::string_view text) {
            // Each part becomes a new point whose x and y are filled in place, as two floats in a
            // row.
            for (const std::string_view part : ListParts(text))
                if (!ReadFloats(part, &positions.emplace_back(0, 0).x, 2)) return false;
            return true;
        });
        // The caller gets at least `least` points or none at all, so functions that use the list
        // must cope with an empty one.
        if (positions.size() >= least) return positions;
        report(element, std::string(name) + " needs more points");
        return {};
    }
    Shapes::Look Look() const
    {
        Shapes::Look look;
        // Read from right to left: the body is scaled, then turned, then moved, so "at" is not
        // affected by the other two.
        look.transform = glm::translate(Mat4(1), Numbers("at", Vec3(0))) *
                         glm::mat4_cast(FromEuler(Numbers("turn", Vec3(0)))) *
                         glm::scale(Mat4(1), Numbers("scale", Vec3(1)));
        Read("colour", [&](std::string_view text) { return ReadColour(text, look.colour); });
        look.glow = Number("glow", 0);
        return look;
    }

private:
    void Read(const char* name, auto read) const
    {
        const pugi::xml_attribute attribute = element.attribute(name);
        // A missing attribute is no mistake: `read` is not called and the default stays.
        if (attribute && !read(std::string_view(attribute.value())))
            report(element, std::string(name) + "=\"" + attribute.value() + "\" cannot be read");
    }

    pugi::xml_node element;
    // Only a reference, so a Solid must not outlive the call it was made for.
    const ReportMistake& report;
};

struct SolidKind {
    std::string_view name;
    void (*add)(Mesh& mesh, const Solid& body);
};
}  // namespace

static void AddStar(Mesh& mesh, const Solid& body)
{
    const int points = body.Count("points", 5, 2, 32);
    const float radius = body.Number("radius", 0.5f), inner = body.Number("inner", radius / 2);
    std::vector<Vec2> corners;
    for (int i = 0; i < points * 2; ++i) {
        // Five points make ten corners, 36 degrees apart. The first is at the top, and those with
        // odd numbers lie on the inner radius.
        const float angle = glm::radians(180.f) * float(i) / float(points);
        corners.push_back(Vec2(std::sin(angle), std::cos(angle)) * (i % 2 ? inner : radius));
    }
    Shapes::AddPlate(mesh, body.Look(), corners, body.Number("depth", 0.1f), body.Number("peak", 0));
}

static void AddTrail(Mesh& mesh, const Solid& body)
{
    const std::vector<Vec2> way = body.Positions("way", 2);
    const float width = body.Number("width", 1);
    for (size_t i = 0; i < way.size(); ++i) {
        // Made anew for each point, because the translation below would otherwise add up from
        // point to point.
        Shapes::Look look = body.Look();
        if (i > 0) Shapes::AddRoad(mesh, look, std::span(way).subspan(i - 1, 2), width);
        look.transform = glm::translate(look.transform, Vec3(way[i].x, 0, way[i].y));
        // A disc as wide as the road rounds both ends and fills the joints at bends.
        Shapes::AddDisc(mesh, look, width / 2, 16);
    }
}

static void AddGravel(Mesh& mesh, const Solid& body)
{
    const std::vector<Vec2> way = body.Positions("way", 2);
    const float width = body.Number("width", 1), radius = body.Number("radius", 0.2f);
    // At least 0.1, for a step of 0 would never reach the end of the way.
    const float every = std::max(body.Number("every", 1), 0.1f);
    // Counts on over all sections of the way. Place, turn and size follow from this number alone,
    // not from chance, so the same text gives the same gravel each time.
    float stone = 0;
    // Steps by irrational shares fall evenly, and in no pattern that the eye finds.
    const auto share = [&](float step) { return glm::fract(stone * step); };
    for (size_t i = 1; i < way.size(); ++i) {
        const float length = glm::distance(way[i - 1], way[i]);
        // Steps run from 0.4 to 1.6 times `every`. The first stone lies at half of `every`; two
        // equal points have length 0, so the loop is not entered and nothing is divided by 0.
        for (float along = every / 2; along < length; along += every * (0.4f + 1.2f * share(0.755f)), ++stone) {
            const Vec2 ahead = (way[i] - way[i - 1]) / length;
            // The second vector is at right angles to the way. A share of 0 to 1 less 0.5 spreads
            // the stones over the width, half to each side.
            const Vec2 at = way[i - 1] + ahead * along + Vec2(ahead.y, -ahead.x) * width * (share(0.618f) - 0.5f);
            Shapes::Look look = body.Look();
            // The number of the stone serves as its angle in radians, so neighbours are turned
            // differently.
            look.transform = glm::rotate(glm::translate(look.transform, Vec3(at.x, 0, at.y)), stone, Vec3(0, 1, 0));
            // The size varies from half to one and a half times the radius.
            Shapes::AddDisc(mesh, look, radius * (0.5f + share(0.414f)), 5);
        }
    }
}

// Names must match exactly. The last two numbers of each Count are its limits, which keep a typing
// mistake from making a huge mesh.
static constexpr SolidKind solidKinds[] = {
    {"box",
     [](Mesh& mesh, const Solid& body) {
         Shapes::AddBox(mesh, body.Look(), body.Numbers("size", Vec3(1)), body.Number("bevel", 0));
     }},
    {"cylinder",
     [](Mesh& mesh, const Solid& body) {
         Shapes::AddCylinder(mesh, body.Look(), body.Number("top", 0), body.Number("bottom", 0),
                             body.Number("height", 1), body.Count("sides", 10, 3, 64));
     }},
    {"ball",
     [](Mesh& mesh, const Solid& body) {
         Shapes::AddBall(mesh, body.Look(), body.Number("radius", 0.5f), body.Count("detail", 1, 0, 3));
     }},
    {"ring",
     [](Mesh& mesh, const Solid& body) {
         Shapes::AddRing(mesh, body.Look(), body.Number("radius", 0.5f), body.Number("tube", 0.05f),
                         body.Count("sides", 24, 3, 64));
     }},
    {"plate",
     [](Mesh& mesh, const Solid& body) {
         Shapes::AddPlate(mesh, body.Look(), body.Positions("corners", 3), body.Number("depth", 0.1f),
                          body.Number("peak", 0));
     }},
    {"star", AddStar},
    {"disc",
     [](Mesh& mesh, const Solid& body) {
         Shapes::AddDisc(mesh, body.Look(), body.Number("radius", 1), body.Count("sides", 24, 3, 64));
     }},
    {"polygon",
     [](Mesh& mesh, const Solid& body) { Shapes::AddPolygon(mesh, body.Look(), body.Positions("corners", 3)); }},
    {"road",
     [](Mesh& mesh, const Solid& body) {
         Shapes::AddRoad(mesh, body.Look(), body.Positions("way", 2), body.Number("width", 1));
     }},
    {"trail", AddTrail},
    {"gravel", AddGravel},
};

static AssetRef<Mesh> PutTogether(pugi::xml_node model, const ReportMistake& report)
{
    static Mesh growing;  // keeps its room from model to model; each gets a copy that just fits
    growing.points.clear();
    growing.corners.clear();
    growing.version = 0;
    // What lies on the ground is written from below to above. Drawn the other way round, the hidden parts cost
    // nothing.
    for (pugi::xml_node element = model.last_child(); element; element = element.previous_sibling()) {
        // Comments and text between the bodies are no elements and are passed over.
        if (element.type() != pugi::node_element) continue;
        const auto kind = std::ranges::find(solidKinds, std::string_view(element.name()), &SolidKind::name);
        if (kind == std::end(solidKinds))
            report(element, "models have no <" + std::string(element.name()) + ">");
        else
            kind->add(growing, Solid(element, report));
    }
    // The copy matters: `growing` is emptied for the next model, while this mesh lives on with its
    // owners.
    return std::make_shared<Mesh>(growing);
}

AssetRef<Mesh> ReadModel(pugi::xml_node model, const ReportMistake& report)
{
    // Models that are written alike share one mesh, which is drawn with one call for all of them.
    static std::map<std::string, std::weak_ptr<Mesh>> known;
    std::ostringstream text;
    // The text includes the model's own attributes, so two models that differ only in "shadow" do
    // not share a mesh.
    model.print(text, "", pugi::format_raw);
    // References into a map stay good when others are added. The weak pointer lets a mesh go once
    // nobody uses it, and the next reading builds it again.
    std::weak_ptr<Mesh>& before = known[text.str()];
    if (const AssetRef<Mesh> mesh = before.lock()) return mesh;

    bool b_sound = true;
    const AssetRef<Mesh> mesh = PutTogether(model, [&](pugi::xml_node element, const std::string& mistake) {
        b_sound = false;
        report(element, mistake);
    });
    // A model with mistakes is not remembered, so each further use of it reports them again.
    if (b_sound) before = mesh;
    return mesh;
}

void AddModel(Object& object, pugi::xml_node model, const ReportMistake& report)
{
    auto& renderer = static_cast<MeshRenderer&>(Lifecycle::MakeComponent(InfoOf<MeshRenderer>(), object));
    renderer.mesh = ReadModel(model, report);
    // A model casts a shadow unless it says otherwise.
    renderer.b_castsShadow = model.attribute("shadow").as_bool(true);
}

}  // namespace engine
