/*
 * Floats damage, heals and free texts over units. The public calls choose a look, and the three
 * for numbers also drop small values and respect power-save mode, which TextAni doesn't. All of
 * them end in Show, which takes a pooled copy of the template, places it on the canvas, dresses it
 * and books its return.
 */
#include "battle/hud/TextBloodManager.h"

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "content/BattlePool.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/pool/ObjectPool.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"
#include "units/WholeDamage.h"

namespace MyGame {

engine::Ref<TextBloodManager> TextBloodManager::me;

const engine::Class<BloodText> BloodText::listed = engine::Class<BloodText>("BloodText")
                                                       .Field("texAni", &BloodText::texAni)
                                                       .Field("damageText", &BloodText::damageText)
                                                       .Field("ts_image", &BloodText::ts_image);

const engine::Class<TextBloodManager> TextBloodManager::listed =
    engine::Class<TextBloodManager>("TextBloodManager")
        .Static("me", &TextBloodManager::me)
        .Field("bloodText", &TextBloodManager::bloodText)
        .Field("textAniBox", &TextBloodManager::textAniBox)
        .Field("colorRedDeep", &TextBloodManager::colorRedDeep)
        .Field("colorCrit", &TextBloodManager::colorCrit)
        .Field("colorGreen", &TextBloodManager::colorGreen)
        .Field("v2NomralAdd", &TextBloodManager::v2NomralAdd);

static bool ShowsNumbers() { return !SaveManager::me->b_isPowerSaveMode; }

void TextBloodManager::BloodTextAni(float damage, const char* skillName, engine::Vec3 vector3)
{
    if (damage <= 2 || !ShowsNumbers()) return;
    // Lives count in game seconds, so the time scale is what passes in one real second. At double
    // speed a critical hit gets 1.5 * 2 = 3 game seconds, which is still 1.5 real ones.
    const float realSecond = engine::TimeScale();
    Look look{.colour = colorWhite, .life = realSecond, .offset = v2NomralAdd};
    if (!skillName) {
        look.colour = colorCrit;
        look.action = acCritAction;
        look.life = 1.5f * realSecond;
        look.b_crit = true;
    }
    Show(UIManager::ToThousand(WholeDamage(damage)), vector3, look);
}

void TextBloodManager::AtkTankTextAni(float damage, engine::Vec3 vector3)
{
    if (damage <= 2 || !ShowsNumbers()) return;
    // No offset is given, so a hit on a role shows right at its position, while hits on enemies
    // and heals float higher.
    Show(UIManager::ToThousand(WholeDamage(damage)), vector3, {.colour = colorRedDeep, .life = engine::TimeScale()});
}

void TextBloodManager::HealTextAni(float damage, engine::Vec3 vector3)
{
    // Heals come in below 0: -12 turns into 12 and shows as "+12". Real damage turns negative here
    // and is dropped by the next line.
    const int heal = -WholeDamage(damage);
    if (heal < 1 || !ShowsNumbers()) return;
    Show("+" + UIManager::ToThousand(heal), vector3,
         {.colour = colorGreen, .action = acHealAction, .life = 2 * engine::TimeScale(), .offset = v2NomralAdd});
}

void TextBloodManager::TextAni(const std::string& des, engine::Vec3 vector3, engine::Colour color, float _life)
{
    // The life isn't scaled here: 1 lasts only half a real second at double speed.
    Show(des, vector3, {.colour = color, .life = _life});
}

// A number may have had another look in its last life.
void TextBloodManager::Show(const std::string& des, engine::Vec3 vector3, const Look& look)
{
    const engine::Ref<engine::ObjectPool> pool = BattlePool();
    // Without a pool or a template the text is dropped without a word.
    if (!pool || !bloodText) return;
    const engine::Ref<engine::Object> shown = pool->SpawnBelow(bloodText, *textAniBox);
    // The offset is added after the conversion, so it counts in units of the canvas and not of the
    // world.
    shown->SetAnchored(GameManager::gameManager->WorldToUIPosition(vector3) + look.offset);
    UIManager::SetTextOrHpSliderScale(*shown);

    BloodText& parts = *shown->Get<BloodText>();
    parts.damageText->text = des;
    parts.damageText->colour = look.colour;
    // The picture is hidden by scale 0, and the scale is written both ways since a reused copy may
    // come from a critical hit.
    parts.ts_image->SetLocalScale(engine::Vec3(look.b_crit ? 1 : 0));
    parts.texAni->SetTrigger(look.action);
    // The return is booked at once with a delay, so nobody should hold on to the copy beyond its
    // life.
    pool->GiveBack(shown, look.life);
}

}  // namespace MyGame
