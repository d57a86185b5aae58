#include "economy/rewards/UI_Out7Day.h"

#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/Store.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_Out7Day> UI_Out7Day::listed = Class<UI_Out7Day>("UI_Out7Day")
                                                 .Field("tx_title", &UI_Out7Day::tx_title)
                                                 .Field("dayHead", &UI_Out7Day::dayHead)
                                                 .Operation("BtnCloseSet", &UI_Out7Day::BtnCloseSet);

void UI_Out7Day::CallMeSetTitle(int daliyType)
{
    tx_title->text = LG::St(daliyType == 1 ? "L_huiguiqiandao" : "L_qiriqd");
}

// The first thing in the pack stands for all of it.
static void ShowReward(const Object& head, const ItemDataClass& pack)
{
    head.Find("im_icon")->Get<Image>()->sprite =
        BundleManager::me->LoadHeadSpriteAB_PackingOver("lobby_once_pack", pack.idTips + ".png");

    const Goods goods = Rules::ReadPack(pack.id);
    const Ref<Button> look = head.Find("btn_lookRole")->Get<Button>();
    look->object->SetActive(!goods.roles.empty());
    look->pressed.Clear();
    std::string count;
    if (!goods.roles.empty()) {
        const int role = goods.roles[0].role;
        count = std::to_string(goods.roles[0].count);
        look->pressed.Add(*look, [role] { LobbyManager::me->CallMP_PopRoleDesSet(role); });
    } else if (!goods.items.empty()) {
        count = UIManager::ToThousand(int(goods.items[0].count));
    }
    head.Find("tx_count")->Get<Text>()->text = "x" + count;
}

void UI_Out7Day::SetDayHead(int day, int packLine, DayStatus status, std::function<void()> action)
{
    if (day > int(dayHead.size())) return;
    const Object& head = *dayHead[day - 1];
    ShowReward(head, SaveManager::me->dataPackM[packLine]);

    const Colour today{0, 1, 0.1882353f, 1};
    const Ref<Text> name = head.Find("tx_day")->Get<Text>();
    name->text = LG::St("L_Seven_0" + std::to_string(day));
    name->colour = status == DayStatus::canGet ? today : UIManager::color_white;
    head.Find("nowDay")->SetActive(status == DayStatus::canGet);
    head.Find("getOver")->SetActive(status == DayStatus::getOver);

    const Ref<Button> button = head.Get<Button>();
    button->pressed.Clear();
    if (status != DayStatus::canGet) return;
    _canGetchildID = day - 1;
    button->pressed.Add(*this, std::move(action));
}

void UI_Out7Day::SetToGetOver()
{
    const Object& head = *dayHead[_canGetchildID];
    head.Find("nowDay")->SetActive(false);
    head.Find("getOver")->SetActive(true);
    head.Get<Button>()->pressed.Clear();
}

void UI_Out7Day::BtnCloseSet()
{
    UIManager::uiManager->CloseOnceUI("MP_7Day");
    UIManager::uiManager->SetClosePannel(*object);
}

}  // namespace MyGame
