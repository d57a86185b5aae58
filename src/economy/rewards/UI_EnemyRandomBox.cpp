/*
 * Runs the panel in which the player opens boxes whose contents the backend sends ahead. The first
 * answer fills the lists of ready boxes; opening takes contents from a list, books them locally
 * and notes the index, and a later sync reports indices, points and claims and brings fresh lists.
 * Opened boxes also earn points, and a full bar yields a further box. The flag
 * b_serverGetDataDoing marks a sync under way: other methods wait for it or put off their own,
 * since a sync empties the lists until its answer arrives.
 */
#include "economy/rewards/UI_EnemyRandomBox.h"

#include <algorithm>
#include <utility>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/GameManager.h"
#include "data/Items.h"
#include "economy/rewards/Rewards.h"
#include "economy/rewards/UI_DeportationAni.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/Cells.h"
#include "rules/RandomBoxes.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"

namespace MyGame {

using namespace engine;
using Rules::boxQualities;

bool UI_EnemyRandomBox::b_iAmOpen = false;
Callback<int, bool, bool> UI_EnemyRandomBox::Ac_AddBox;
Callback<> UI_EnemyRandomBox::Ac_refreshOutRed;

const Class<UI_BoxPage> UI_BoxPage::listed = Class<UI_BoxPage>("UI_BoxPage")
                                                 .Field("tx_count", &UI_BoxPage::tx_count)
                                                 .Field("redPoint", &UI_BoxPage::redPoint)
                                                 .Field("im_on", &UI_BoxPage::im_on);

const Class<UI_EnemyRandomBox> UI_EnemyRandomBox::listed =
    Class<UI_EnemyRandomBox>("UI_EnemyRandomBox")
        .Static("b_iAmOpen", &UI_EnemyRandomBox::b_iAmOpen)
        .Field("btn_pages", &UI_EnemyRandomBox::btn_pages)
        .Field("btn_openBox", &UI_EnemyRandomBox::btn_openBox)
        .Field("tx_openBox", &UI_EnemyRandomBox::tx_openBox)
        .Field("im_middleBox", &UI_EnemyRandomBox::im_middleBox)
        .Field("tx_middleCount", &UI_EnemyRandomBox::tx_middleCount)
        .Field("slider", &UI_EnemyRandomBox::slider)
        .Field("tx_slider", &UI_EnemyRandomBox::tx_slider)
        .Field("im_sliderBox", &UI_EnemyRandomBox::im_sliderBox)
        .Field("btn_getSliderBox", &UI_EnemyRandomBox::btn_getSliderBox)
        .Field("redPoint_slider", &UI_EnemyRandomBox::redPoint_slider)
        .Field("redpoint_Out", &UI_EnemyRandomBox::redpoint_Out)
        .Field("tx_outCount", &UI_EnemyRandomBox::tx_outCount)
        .Operation("BtnOpenSet", &UI_EnemyRandomBox::BtnOpenSet)
        .Operation("BtnCloseSet", &UI_EnemyRandomBox::BtnCloseSet)
        .Operation("BtnSelectPage", &UI_EnemyRandomBox::BtnSelectPage)
        .Operation("OpenBox", &UI_EnemyRandomBox::OpenBox);

// With 14 boxes owned one press opens 10, with 3 it opens 3.
constexpr int mostAtOnce = 10;

static int Owned(int quality) { return SaveManager::me->Stock(boxQualities[quality].item); }
static SpriteRef IconOf(int quality) { return SaveManager::me->dataItemM[boxQualities[quality].item].icon; }

void UI_EnemyRandomBox::OnCreated()
{
    // The flag is static and outlives the component. Left true by a panel destroyed while open, it
    // would make AddBox hold back the boxes of enemies.
    b_iAmOpen = false;
    Ac_AddBox.Bind(*this, &UI_EnemyRandomBox::AddBox);
    Ac_refreshOutRed.Bind(*this, &UI_EnemyRandomBox::RefreshOutRedPointShow);
}

void UI_EnemyRandomBox::OnStarted()
{
    BackendManager::me->sendingClaims.Add(*this, [this] {
        if (!serverSave_sliderBoxGetList.empty() && !b_serverGetDataDoing) SaveToServer_UpDataAndGetNewData();
    });
    BackendManager::me->sendingAll.Add(*this, &UI_EnemyRandomBox::SendBoxes);
    SaveManager::me->itemsChanged.Add(*this, &UI_EnemyRandomBox::RefreshOutRedPointShow);  // boxes come from anywhere
    Refresh();
    const auto onAnswer = BackendManager::me->WhileThisLasts(*this, [this](const Json& answer) {
        // Set for a null answer too, so the panel can then be opened with empty lists; OpenBoxIE
        // syncs when too few boxes are ready.
        b_awakeSetOver = true;
        if (answer.is_null()) return;
        Read(answer);
        const int64_t step = LenientInt(BackendManager::jsonStringToHashtable(answer), "_canGetChildID");
        // The step indexes qualityShunXu, so a value below 0 or past its end becomes 0. The range
        // is checked in 64 bits, before the cast could cut a huge number down to a valid one.
        _canGetChildID = step >= 0 && step < std::ssize(Rules::qualityShunXu) ? int(step) : 0;
        Refresh();
    });
    BackendManager::me->Ask("EnemyRandomBox_GetData", {{"rc_isAwakeSet", true}}, onAnswer,
                            {"SaveToServer_AwakeGetData链接失败，重新尝试, error = "});  // failed, trying again
}

void UI_EnemyRandomBox::BtnOpenSet()
{
    if (!b_awakeSetOver) return UIManager::uiManager->CallPrompt(LG::St("L_pleasidle"), Prompt::brief);
    b_iAmOpen = true;
    UIManager::uiManager->SetOpenPannel_LastSibling_ShowBlur(*object);
    Refresh();
    BtnSelectPage(0);
}

void UI_EnemyRandomBox::BtnCloseSet()
{
    b_iAmOpen = false;
    UIManager::uiManager->ClearBlur();
    UIManager::uiManager->SetClosePannel(*object);
    if (!GameManager::b_startBattle) ItemManager::me->goldExpCom->Show_Gold_Diamond(false);
    // Must come before WaitForServer: this may start a sync, and the routine ends at once if it
    // finds none running.
    SendBoxes();
    StartRoutine(WaitForServer());
}

// Those that enemies dropped while the panel was open, and those that were opened.
void UI_EnemyRandomBox::SendBoxes()
{
    // The list is emptied before its boxes are granted, so a later call from sendingAll or from
    // closing does not grant them twice.
    Rewards::Grant(std::exchange(dic_readyUpServerItems, {}));
    RefreshOutRedPointShow();

    SaveManager::me->ClearAndUpload_ReadyToServerCoins();
    if (b_needToUpData && !b_serverGetDataDoing) SaveToServer_UpDataAndGetNewData();
}

void UI_EnemyRandomBox::AddBox(int quality, bool b_frmEnemy, bool b_showTip)
{
    const ItemCount box{boxQualities[size_t(quality) < std::size(boxQualities) ? quality : 2].item, 1};
    if (b_iAmOpen && b_frmEnemy)
        dic_readyUpServerItems.push_back(box);
    else
        Rewards::Grant({box});
    if (b_showTip) SaveManager::me->CallGetItemTip(box.item, 1);
    BtnSelectPage(_selectPageID);
}

Routine UI_EnemyRandomBox::WaitForServer()
{
    if (!b_serverGetDataDoing) co_return;
    const WaitSpinner spinner;
    co_await Until([this] { return !b_serverGetDataDoing; });
}

// ---- what there is to see

int UI_EnemyRandomBox::SelectOpenCount() const { return std::min(Owned(_selectPageID), mostAtOnce); }

void UI_EnemyRandomBox::Refresh()
{
    ShowPages();
    ShowSelected();
    RefeshSlider();
}

void UI_EnemyRandomBox::ShowPages()
{
    for (int quality = 0; quality < int(btn_pages.size()); ++quality) {
        const UI_BoxPage& page = *btn_pages[quality];
        page.tx_count->text = "x" + std::to_string(Owned(quality));
        page.redPoint->SetActive(Owned(quality) > 0);
        page.im_on->SetActive(quality == _selectPageID);
    }
    RefreshOutRedPointShow();
}

// _canGetChildID is a step and not a quality: qualityShunXu turns it into the line of boxQualities
// whose price counts.
bool UI_EnemyRandomBox::B_BarIsFull() const
{
    return _havePoint >= boxQualities[Rules::qualityShunXu[_canGetChildID]].needPoints;
}

void UI_EnemyRandomBox::RefreshOutRedPointShow()
{
    // The full bar adds one more box: 2, 0 and 1 owned with a full bar show 4. The sum is 64 bits
    // wide so that large stocks cannot overflow an int.
    const int64_t all = int64_t(Owned(0)) + Owned(1) + Owned(2) + B_BarIsFull();
    redpoint_Out->SetActive(all > 0);
    tx_outCount->text = std::to_string(all);
}

void UI_EnemyRandomBox::BtnSelectPage(int quality)
{
    _selectPageID = quality;
    ShowPages();
    ShowSelected();
    Animator::Fire(*im_middleBox->object->Parent(), "Awake");
}

void UI_EnemyRandomBox::ShowSelected()
{
    const int count = SelectOpenCount();
    im_middleBox->sprite = IconOf(_selectPageID);
    tx_middleCount->text = "x" + std::to_string(Owned(_selectPageID));
    UIManager::SetImageGray(*btn_openBox->Get<Image>(), count <= 0);
    btn_openBox->SetEnabled(count > 0);
    tx_openBox->text =
        count > 0 ? UIManager::ReplaceF1(LG::St("L_dakaif1"), std::to_string(count)) : LG::St("L_kongde");
}

void UI_EnemyRandomBox::RefeshSlider()
{
    const int canGetSliderQuality = Rules::qualityShunXu[_canGetChildID];
    const int need = boxQualities[canGetSliderQuality].needPoints;
    const bool b_reached = B_BarIsFull();
    // Integer division would give 0 until the bar is full. Points beyond the price give more than
    // 1, such as 1.3 for 130 of 100.
    slider->SetValue(float(_havePoint) / float(need));
    tx_slider->text = std::to_string(_havePoint) + "/" + std::to_string(need);
    im_sliderBox->sprite = IconOf(canGetSliderQuality);

    UIManager::SetImageGray(*btn_getSliderBox->Get<Image>(), !b_reached);
    redPoint_slider->SetActive(b_reached);
    // GetSliderBox takes the price without checking the points, so it is bound only for a full
    // bar. This method has to run after a change of the points or the step.
    if (b_reached)
        btn_getSliderBox->pressed.Set(*this, &UI_EnemyRandomBox::GetSliderBox);
    else
        btn_getSliderBox->pressed.Set(
            *this, [] { UIManager::uiManager->CallPrompt(LG::St("L_meidadaoyaoqiu"), Prompt::brief); });
}

// ---- opening

void UI_EnemyRandomBox::OpenBox()
{
    // b_opening keeps a second press from starting another routine that takes from the same list.
    // The quality and count are fixed at the press.
    if (SelectOpenCount() > 0 && !b_opening) StartRoutine(OpenBoxIE(_selectPageID, SelectOpenCount()));
}

Routine UI_EnemyRandomBox::OpenBoxIE(int quality, int count)
{
    b_opening = true;
    UI_DeportationAni::me->ShowOpenTalentBox(quality, count);
    SaveManager::me->ClearAndUpload_ReadyToServerCoins();

    // The reveal is seen meanwhile; only afterwards the wait shows.
    const auto b_told = [this] {
        // Polled until neither flag is set. openWait is raised only once the animation has ended,
        // and the call that ends the wait also clears it.
        const bool b_waiting = SaveManager::b_upCoinDoing || b_serverGetDataDoing;
        UIManager::openWait = b_waiting && !UI_DeportationAni::aniGoing;
        return !b_waiting;
    };
    co_await Until(b_told);
    if (int(serverDic_boxQ_CanGetList[quality].size()) < count) {
        Log("数据不够开的，先同步旧的再获取新的....");  // too few are ready: first a sync
        // Sets the flag that b_told watches. If the answer is null the lists stay empty, and the
        // count taken below becomes 0.
        SaveToServer_UpDataAndGetNewData();
        co_await Until(b_told);
        co_await Seconds(1);
    }
    co_await Until([] { return !UI_DeportationAni::aniGoing; });

    UI_DeportationAni::me->HideMe();
    // With 10 wanted and 4 ready, 4 are opened and paid. The size is read after the last wait,
    // because a sync started during the animation empties the list.
    TakeBoxes(quality, std::min(count, int(serverDic_boxQ_CanGetList[quality].size())));
    BtnSelectPage(_selectPageID);
    RefeshSlider();
    b_opening = false;
}

std::vector<ItemCount> UI_EnemyRandomBox::GetItemFromData(int quality)
{
    std::vector<std::vector<ItemCount>>& ready = serverDic_boxQ_CanGetList[quality];
    std::vector<ItemCount> contents = std::move(ready.back());
    ready.pop_back();
    // Boxes leave from the end, so the size after the removal is the index the box had: of 20
    // boxes the first one taken is 19, the next 18. The list must not be empty on entry.
    dic_GetOverID[quality].push_back(int(ready.size()));
    return contents;
}

void UI_EnemyRandomBox::TakeBoxes(int quality, int count)
{
    std::vector<ItemCount> contents;
    for (int box = 0; box < count; ++box) std::ranges::copy(GetItemFromData(quality), std::back_inserter(contents));
    for (const auto& [item, more] : contents) SaveManager::me->SetItemToLocal(item, int(more), true);
    SaveManager::me->Pay({boxQualities[quality].item, count});
    if (count > 0) Rewards::PopUp(contents);

    // Points go into the total and into the untold sum, because Read replaces the total with the
    // backend's number and adds the untold sum again.
    const int points = boxQualities[quality].points * count;
    _havePoint += points;
    _serverSave_addedPoint += points;
    b_needToUpData = true;
}

void UI_EnemyRandomBox::GetSliderBox()
{
    const int canGetSliderQuality = Rules::qualityShunXu[_canGetChildID];
    const Rules::BoxQuality& quality = boxQualities[canGetSliderQuality];
    // Passing false for b_frmEnemy grants the box at once, even while the panel is open.
    AddBox(canGetSliderQuality, false, true);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::barFull);

    // Surplus points stay in the bar: 130 points at a price of 100 leave 30 towards the next step.
    _havePoint -= quality.needPoints;
    _serverSave_usePoint += quality.needPoints;
    serverSave_sliderBoxGetList.emplace_back(quality.name);
    _canGetChildID = (_canGetChildID + 1) % int(std::size(Rules::qualityShunXu));
    b_needToUpData = true;
    Refresh();
}

// ---- the backend

void UI_EnemyRandomBox::SaveToServer_UpDataAndGetNewData()
{
    b_serverGetDataDoing = true;
    const auto used = [this](int quality) {
        std::vector<std::string> indices;
        for (int index : dic_GetOverID[quality]) indices.push_back(std::to_string(index));
        return BackendManager::CloudList(indices);
    };
    const Json told = {{"rc_upA", used(0)},
                       {"rc_upS", used(1)},
                       {"rc_upSS", used(2)},
                       {"rc_addedPoint", _serverSave_addedPoint},
                       {"rc_usePoint", _serverSave_usePoint},
                       {"rc_canGetChildID", _canGetChildID},
                       {"rc_getSliderBoxes", BackendManager::CloudList(serverSave_sliderBoxGetList)}};
    // From an empty list no box can be taken while the request is out. Its index would be lost, as
    // the answer clears dic_GetOverID whole.
    serverDic_boxQ_CanGetList = {};

    // Only what was told is forgotten, and only once the backend has it: boxes may be claimed meanwhile.
    const auto onAnswer = [this, added = _serverSave_addedPoint, spent = _serverSave_usePoint,
                           claims = serverSave_sliderBoxGetList.size()](const Json& answer) {
        b_serverGetDataDoing = false;
        // Indices, points and claims stay as they are here, so the next sync tells them again.
        if (answer.is_null()) return LogError("re == null");

        Log("[EnemyRandomBox_UpAndGetNew]同步完毕! 并获得新的Data");  // in step again, with new boxes
        dic_GetOverID = {};
        _serverSave_addedPoint -= added;
        _serverSave_usePoint -= spent;
        std::vector<std::string>& claimed = serverSave_sliderBoxGetList;
        // New claims are appended, so the told ones stand first: with 2 told and a third made
        // meanwhile, the third stays and calls for another sync.
        claimed.erase(claimed.begin(), claimed.begin() + claims);
        b_needToUpData = !claimed.empty();
        Read(answer);
        Refresh();
        if (b_needToUpData && !b_iAmOpen) SaveToServer_UpDataAndGetNewData();
    };
    BackendManager::me->Ask("EnemyRandomBox_UpAndGetNew", told, BackendManager::me->WhileThisLasts(*this, onAnswer),
                            {"EnemyRandomBox_UpAndGetNew链接失败，重新尝试, error = "});  // failed, trying again
}

// {"A_Data":[{"1":500,"5":2}], …, "havePoint":15}: one object for each box
void UI_EnemyRandomBox::Read(const Json& answer)
{
    const Json data = BackendManager::jsonStringToHashtable(answer);
    serverDic_boxQ_CanGetList = {};
    for (size_t quality = 0; quality < serverDic_boxQ_CanGetList.size(); ++quality) {
        for (const Json& box : Member(data, std::string(boxQualities[quality].name) + "_Data")) {
            // An entry is made even for a box without items, since its place in the list is the
            // index reported later.
            std::vector<ItemCount>& contents = serverDic_boxQ_CanGetList[quality].emplace_back();
            for (const auto& [item, count] : box.items())
                contents.push_back({Rules::NumberAt(item, 0), LenientInt(count)});
        }
    }
    // The backend's total does not know the untold points: if it says 130 while a claim of 100 is
    // untold, 30 remain. The sync's answer handler must therefore subtract what was told before it
    // calls Read.
    _havePoint = int(LenientInt(data, "havePoint")) + _serverSave_addedPoint - _serverSave_usePoint;
}

}  // namespace MyGame
