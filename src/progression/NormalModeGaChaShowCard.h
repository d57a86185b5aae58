#pragma once
#include <set>
#include <vector>

#include "engine/core/Component.h"

namespace engine {
class Button;
class Image;
class Text;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

// Turns over the cards of a summon: one, or ten and then all of them side by side. New roles are introduced.
class NormalModeGaChaShowCard : public engine::Component {
public:
    void Show_Idle(bool b_tenGacha);  // the cards have been asked for

    // The roles that are new, each told once. They have all been granted by now.
    void Show_Card(const std::vector<int>& chKeys, std::set<int> newRoles);

    void BtnMarkSkip();  // straight to the end
    void BtnBack();      // from there to the choice

    // Introduces a role, also one that came from elsewhere. The louder way for the best ones.
    void ShowNewRoleBox(int chKey);
    void CloseNewRoleBox();

private:
    static const engine::Class<NormalModeGaChaShowCard> listed;
};

}  // namespace MyGame
