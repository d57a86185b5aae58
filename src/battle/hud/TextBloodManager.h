#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The parts of a floating number, on its template.
class BloodText : public engine::Component {
public:
    engine::Ref<engine::Animator> texAni;
    engine::Ref<engine::Text> damageText;
    engine::Ref<engine::Object> ts_image;  // beside critical hits

private:
    static const engine::Class<BloodText> listed;
};

// The numbers and words that float over units. Positions are those of the unit in the world. Damage of 2 or less and
// heals below 1 stay silent, and in power-save mode all numbers do.
class TextBloodManager : public engine::Component {
public:
    static engine::Ref<TextBloodManager> me;

    // A hit on an enemy. Without a skill name, not even an empty one, it was critical.
    void BloodTextAni(float damage, const char* skillName, engine::Vec3 vector3);
    void AtkTankTextAni(float damage, engine::Vec3 vector3);  // a hit on a role
    void HealTextAni(float damage, engine::Vec3 vector3);     // below 0, as much as it heals

    void TextAni(const std::string& des, engine::Vec3 vector3, engine::Colour color, float _life);  // game seconds

private:
    engine::Ref<engine::Object> bloodText;   // the template
    engine::Ref<engine::Object> textAniBox;  // what they hang below
    static constexpr engine::Colour colorWhite{};
    engine::Colour colorRedDeep{188 / 255.f, 58 / 255.f, 44 / 255.f};
    engine::Colour colorCrit{1, 100 / 255.f, 53 / 255.f};
    engine::Colour colorGreen{113 / 255.f, 241 / 255.f, 101 / 255.f};
    engine::Vec2 v2NomralAdd{0, 30};  // how far hits on enemies and heals float above the unit

    void OnCreated() override { me = *this; }

    // What sets off the movement of a text.
    static constexpr const char* acAttackAction = "AttackAction";
    static constexpr const char* acCritAction = "CritAction";
    static constexpr const char* acHealAction = "HealAction";

    struct Look {
        engine::Colour colour;
        const char* action = acAttackAction;
        float life = 1;  // game seconds
        bool b_crit = false;
        engine::Vec2 offset{0};
    };
    void Show(const std::string& des, engine::Vec3 vector3, const Look& look);

    static const engine::Class<TextBloodManager> listed;
};

}  // namespace MyGame
