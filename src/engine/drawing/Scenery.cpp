/*
 * Lists the light of a scene as fields and answers which light counts at present. Each Scenery is
 * itself a Light and stands in the active list while it is on; Present takes the last of that
 * list.
 */
#include "engine/drawing/Scenery.h"

#include "engine/drawing/ActiveList.h"

namespace engine {

// The type of &Scenery::sun is still a member of Light, as that is where it is declared. Returning
// it from here converts it to a member of Scenery.
template <class F>
static F Scenery::*Own(F Light::*member)
{
    return member;
}

const Class<Scenery> Scenery::listed = Class<Scenery>("Scenery")
                                           .Field("sunFrom", Own(&Light::sunFrom))
                                           .Field("sun", Own(&Light::sun))
                                           .Field("sunStrength", Own(&Light::sunStrength))
                                           .Field("skyLight", Own(&Light::skyLight))
                                           .Field("groundLight", Own(&Light::groundLight))
                                           .Field("skyStrength", Own(&Light::skyStrength))
                                           .Field("ground", Own(&Light::ground))
                                           .Field("shadow", Own(&Light::shadow))
                                           .Field("shadowReach", Own(&Light::shadowReach))
                                           .Field("skyTop", Own(&Light::skyTop))
                                           .Field("skyEdge", Own(&Light::skyEdge))
                                           .Field("fogFrom", Own(&Light::fogFrom))
                                           .Field("fogTo", Own(&Light::fogTo));

const Light& Scenery::Present()
{
    static const Light usual;
    const auto& all = ActiveList<Scenery>::all;
    // The reference points into the component itself, so ask again rather than keep it: another
    // Scenery may count by then.
    return all.empty() ? usual : *all.back();
}

void Scenery::OnSwitchedOn() { ActiveList<Scenery>::Add(*this); }
void Scenery::OnSwitchedOff() { ActiveList<Scenery>::Remove(*this); }

}  // namespace engine
