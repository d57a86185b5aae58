#include "progression/technology/UI_TechnologyChild.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/technology/UI_Technology.h"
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

const Class<UI_TechnologyChild> UI_TechnologyChild::listed =
    Class<UI_TechnologyChild>("UI_TechnologyChild")
        .Field("btn_ball", &UI_TechnologyChild::btn_ball)
        .Field("tx_needLordLevel", &UI_TechnologyChild::tx_needLordLevel)
        .Field("obj_lock", &UI_TechnologyChild::obj_lock);

// ==== a row

Rules::TechnologyNode UI_TechnologyChild::Reached()
{
    const std::map<int, int>& reached = SaveManager::me->dic_TechnologyActiveLine_child;
    if (reached.empty()) return {};
    return {reached.rbegin()->first, reached.rbegin()->second};
}

bool UI_TechnologyChild::B_CanGoOn()
{
    const SaveManager& player = *SaveManager::me;
    const Rules::TechnologyNode next = Rules::NextTechnology(Reached());
    if (next.line >= player.dataTechnologyM.Count() || !Rules::TechnologyIsOpen(next.line, player._lordLevel))
        return false;
    const ItemCount price = Rules::TechnologyPrice(player.dataTechnologyM[next.line], next.node);
    return player.Stock(price.item) >= price.count;
}

void UI_TechnologyChild::SetMe(int line)
{
    _dataLine = line;
    tx_needLordLevel->text = LG::St("L_ui_lv") + " " + std::to_string(line + 1);
    needCounts.clear();
    for (int node = 0; node < int(btn_ball.size()); ++node) {
        btn_ball[node]->SetMe({line, node});
        btn_ball[node]->ball->Get<Button>()->pressed.Add(*this, [this] { UI_Technology::me->selectTech = *this; });
        needCounts.push_back(int(btn_ball[node]->price.count));
    }
    ResetMe();
}

void UI_TechnologyChild::ActiveMe() { btn_ball[UI_Technology::me->_select_i]->ActiveMe(); }

void UI_TechnologyChild::ResetMe()
{
    obj_lock->SetActive(!Rules::TechnologyIsOpen(_dataLine, SaveManager::me->_lordLevel));
    for (const Ref<UI_TechnologyBall>& ball : btn_ball) ball->ResetMe();
}

// ==== a node

void UI_TechnologyBall::SetMe(Rules::TechnologyNode node)
{
    const SaveManager& player = *SaveManager::me;
    const TechnologyDataClass& row = player.dataTechnologyM[node.line];
    me = node;
    price = Rules::TechnologyPrice(row, node.node);

    im_icon->sprite = UIManager::GetTechSprite("icon_tech_" + std::to_string(Rules::NumberAt(row._attType, node.node)));
    im_need->sprite = player.dataItemM[price.item].icon;
    tx_need->text = UIManager::ToThousand(int(price.count));
    tx_des->text = Des();

    ball->Get<UI_Description>()->SetTechDes(Des(), node.node);
}

// "Damage +1", "Range +1%"
std::string UI_TechnologyBall::Des() const
{
    const TechnologyDataClass& row = SaveManager::me->dataTechnologyM[me.line];
    const int type = Rules::NumberAt(row._attType, me.node);
    const float value = Rules::Decimals(row._att)[me.node];
    const bool b_wholeNumber = type == 0 || type == 2;
    return UIManager::ReplaceF1(
        LG::St("L_tech_data" + std::to_string(type)),
        b_wholeNumber ? std::to_string(int(value)) : PrintNumber(Rounded(value * 100, 1)) + "%");
}

bool UI_TechnologyBall::B_Next() const
{
    return Rules::TechnologyIsOpen(me.line, SaveManager::me->_lordLevel) &&
           me == Rules::NextTechnology(UI_TechnologyChild::Reached());
}

void UI_TechnologyBall::ResetMe()
{
    const bool b_active = me <= UI_TechnologyChild::Reached();
    im_light->SetActive(b_active);
    im_next->SetActive(B_Next());
    mask->SetActive(!b_active && !B_Next());
    need->SetActive(!b_active);
    slider_active->object->SetActive(me != Rules::TechnologyNode{0, 0});  // nothing leads to the first one
    slider_active->SetValue(b_active);
}

void UI_TechnologyBall::ActiveMe()
{
    SaveManager& player = *SaveManager::me;
    if (player.Stock(price.item) < price.count) {
        UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);
        return;
    }

    player.SetItemToLocal(price.item, int(price.count), false);
    player.dic_TechnologyActiveLine_child = {{me.line, me.node}};
    BackendManager::me->readyDic_technology_ActiveLine.push_back(std::to_string(me.line) + "=" +
                                                                 std::to_string(me.node));
    BackendManager::me->technology_LevelIsEditChge = true;
    // The backend should know of all gold before it charges for the node.
    if (price.item == Item::gold) player.ClearAndUpload_ReadyToServerCoins();
    UI_Technology::me->ResetRows();

    Slider& way = *slider_active;
    way.SetValue(0);
    Tween::To<float>(
        way, 1, 0.4f, [&way] { return way.Value(); }, [&way](float value) { way.SetValue(value); });
    Tween::PunchScale(*ball, Vec3(0.25f), 0.5f, 4);
    UIEffectManager::me->CallUIEffectFrmChild(UIEffect::technology, *ball, 2);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::node);
}

}  // namespace MyGame
