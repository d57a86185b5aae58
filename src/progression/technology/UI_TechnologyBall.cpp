/*
 * Draws one node of the technology track. SetMe fills in what the table says about it, then has
 * Describe build the tooltip, which adds the total of that effect type over the activated nodes.
 * Show switches the parts that depend on the state, and ShowActivation only plays the celebration.
 * The local helpers look up a node's type and value in the lists of its row.
 */
#include "progression/technology/UI_TechnologyBall.h"

#include "account/player/SaveManager.h"
#include "data/Items.h"
#include "data/Talents.h"
#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/technology/UI_TechnologyChild.h"
#include "rules/Cells.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIEffectManager.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_Description.h"

namespace MyGame {

using namespace engine;

const Class<UI_TechnologyBall> UI_TechnologyBall::listed =
    Class<UI_TechnologyBall>("UI_TechnologyBall")
        .Field("slider_active", &UI_TechnologyBall::slider_active)
        .Field("ball", &UI_TechnologyBall::ball)
        .Field("im_icon", &UI_TechnologyBall::im_icon)
        .Field("im_light", &UI_TechnologyBall::im_light)
        .Field("im_next", &UI_TechnologyBall::im_next)
        .Field("mask", &UI_TechnologyBall::mask)
        .Field("tx_des", &UI_TechnologyBall::tx_des)
        .Field("need", &UI_TechnologyBall::need)
        .Field("im_need", &UI_TechnologyBall::im_need)
        .Field("tx_need", &UI_TechnologyBall::tx_need);

static int TypeOf(Rules::TechnologyNode node)
{
    return Rules::NumberAt(SaveManager::me->dataTechnologyM[node.line]._attType, node.node);
}

static float ValueOf(Rules::TechnologyNode node)
{
    const std::vector<float> values = Rules::Decimals(SaveManager::me->dataTechnologyM[node.line]._att);
    // A row that lists fewer values than it has nodes gives 0 for the rest.
    return node.node < int(values.size()) ? values[node.node] : 0;
}

// "Damage +1", "Range +1%"
static std::string EffectText(int type, float value)
{
    // Whole types print the number itself. Others hold a fraction that becomes a percentage with
    // at most one decimal: 0.015 turns into 1.5%.
    return UIManager::ReplaceF1(LG::St("L_tech_data" + std::to_string(type)),
                                UI_TechnologyChild::B_IntType(type) ? std::to_string(Whole(value))
                                                                    : PrintNumber(Rounded(value * 100, 1)) + "%");
}

// What all activated nodes of this type add up to.
static float ActiveSum(int type)
{
    float sum = 0;
    const Rules::TechnologyNode last = UI_TechnologyChild::Reached();
    // Nodes are activated in track order, so walking from the first to the last one reached covers
    // the active ones. With types 1, 2, 1 and values 0.01, 2, 0.02, type 1 sums to 0.03. If last
    // lies before the first node, the sum stays 0.
    for (Rules::TechnologyNode node{0, 0}; node <= last; node = Rules::NextTechnology(node))
        if (TypeOf(node) == type) sum += ValueOf(node);
    return sum;
}

void UI_TechnologyBall::SetMe(Rules::TechnologyNode node)
{
    const SaveManager& player = *SaveManager::me;
    const TechnologyDataClass& row = player.dataTechnologyM[node.line];
    const ItemCount price = Rules::TechnologyPrice(row, node.node);
    im_icon->sprite = UIManager::GetTechSprite("icon_tech_" + std::to_string(Rules::NumberAt(row._attType, node.node)));
    im_need->sprite = player.dataItemM[price.item].icon;
    tx_need->text = UIManager::ToThousand(int(price.count));
    tx_des->text = EffectText(TypeOf(node), ValueOf(node));
    slider_active->object->SetActive(node != Rules::TechnologyNode{0, 0});  // nothing leads to the first one

    // Comes last because Describe reuses the text and icon set above.
    Describe(node);
}

void UI_TechnologyBall::Describe(Rules::TechnologyNode node)
{
    const int type = TypeOf(node);
    // The total counts activated nodes only, so the tooltip of a node still to come leaves out its
    // own value. It is fixed when the text is built; after an activation SetMe has to run again to
    // bring it up to date.
    const std::string soFar = UIManager::ReplaceF1(LG::St("L_ui_techSoFar"), EffectText(type, ActiveSum(type)));
    ball->Get<UI_Description>()->SetTechDes(tx_des->text + UIManager::titleSeparator + soFar, im_icon->sprite,
                                            node.node);
}

// An activated node is lit, without mask or price. The other states keep both, and an available
// one also gets the im_next mark.
void UI_TechnologyBall::Show(State state)
{
    const bool b_active = state == State::activated;
    if (b_active) im_light->sprite = UIManager::GetTechActiveBGSprite();
    im_light->object->SetActive(b_active);
    im_next->SetActive(state == State::available);
    mask->SetActive(!b_active);
    need->SetActive(!b_active);
    // The flag becomes 0 or 1, so the line leading to the node is either empty or full.
    slider_active->SetValue(b_active);
}

// Changes no state: the lit look comes from Show, which has to be called as well.
void UI_TechnologyBall::ShowActivation()
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::node);
    UIEffectManager::me->CallUIEffectFrmChild(UIEffect::technology, *ball->object, 2);
    Tween::PunchScale(*ball->object, Vec3(0.25f), 0.5f, 4);
}

}  // namespace MyGame
