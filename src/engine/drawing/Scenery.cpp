#include "engine/drawing/Scenery.h"

#include "engine/drawing/Shown.h"

namespace engine {

static const auto listed = Class<Scenery>("Scenery")
                               .Field("sun", &Scenery::sun)
                               .Field("sunStrength", &Scenery::sunStrength)
                               .Field("skyLight", &Scenery::skyLight)
                               .Field("groundLight", &Scenery::groundLight)
                               .Field("skyStrength", &Scenery::skyStrength)
                               .Field("shadow", &Scenery::shadow)
                               .Field("skyTop", &Scenery::skyTop)
                               .Field("skyEdge", &Scenery::skyEdge)
                               .Field("fog", &Scenery::fog)
                               .Field("fogFrom", &Scenery::fogFrom)
                               .Field("fogTo", &Scenery::fogTo);

const Scenery* Scenery::Present()
{
    const auto& all = Shown<Scenery>::all;
    return all.empty() ? nullptr : all.back();
}

void Scenery::OnSwitchedOn() { Shown<Scenery>::Add(*this); }
void Scenery::OnSwitchedOff() { Shown<Scenery>::Remove(*this); }

}  // namespace engine
