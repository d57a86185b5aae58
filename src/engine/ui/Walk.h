#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

// The way through everything the UI shows, from back to front. Painting and touching both take it.
namespace engine {

class Button;
class ParticleSystem;

// What the things above a graphic do to it.
struct Around {
    float alpha = 1;
    bool b_touchable = true;
    bool b_clipped = false;
    Vec4 clip{0};                      // left, bottom, right, top on the screen
    float sunk = 0;                    // how far the held buttons above have gone down
    float lip = 0;                     // the same for the face of a held button, whose lower edge stays
    const Object* viewport = nullptr;  // where the nearest list above begins to clip
    const Canvas* walked = nullptr;
    const Button* button = nullptr;  // the nearest above, or on the same object
};

// Adds up what the object and all above it do. False when it is not shown.
bool FindAround(const Object& object, Around& around);

class Visitor {
public:
    virtual ~Visitor() = default;
    virtual bool WantsFaint() const = 0;  // also what is fully transparent
    virtual void OnGraphic(Graphic& graphic, const Around& around) = 0;
    virtual void OnViewport(const Object&, const Around&) {}
    virtual void OnParticles(const ParticleSystem&, const Around&) {}
};

// Those that are on, from back to front; of one camera, or of all.
std::vector<const Canvas*> CanvasesOf(const Camera* camera);
std::vector<const Canvas*> AllCanvases();
void Walk(const Canvas& canvas, Visitor& visitor);
void FitCanvases();  // to a screen that has changed its shape

// The rectangle's box on the screen: left, bottom, right, top.
Vec4 BoxOf(const Object& rectangle);
bool Overlap(const Vec4& a, const Vec4& b);
Vec4 Shared(const Vec4& a, const Vec4& b);  // the part that lies in both

}  // namespace engine
