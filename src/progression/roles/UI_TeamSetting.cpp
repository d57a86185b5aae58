/*
 * Edits the teams of other modes, each a list of role keys that TeamDataManager keeps under the
 * name of its mode. ShowTeam copies the list into the slots; from then on each slot changes the
 * list itself, finding the mode through the teamType of its parent panel. An empty slot is chosen
 * first, through the shared selectHead, and AddChToMe then puts a role into it. Changes are
 * gathered behind a flag and sent when the panel closes.
 */
#include "progression/roles/UI_TeamSetting.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"
#include "progression/roles/TeamDataManager.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_TeamSettingHead> UI_TeamSetting::selectHead;

const Class<UI_TeamSetting> UI_TeamSetting::listed =
    Class<UI_TeamSetting>("UI_TeamSetting")
        .Static("selectHead", &UI_TeamSetting::selectHead)
        .Field("grid", &UI_TeamSetting::grid)
        .Field("toggle", &UI_TeamSetting::toggle)
        .Field("btn_go", &UI_TeamSetting::btn_go)
        .Operation("ShowHideAllDownBtn", &UI_TeamSetting::ShowHideAllDownBtn)
        .Operation("BtnCloseSet", &UI_TeamSetting::BtnCloseSet);

const Class<UI_TeamSettingHead> UI_TeamSettingHead::listed = Class<UI_TeamSettingHead>("UI_TeamSettingHead")
                                                                 .Field("face", &UI_TeamSettingHead::face)
                                                                 .Field("im_quality", &UI_TeamSettingHead::im_quality)
                                                                 .Field("im_head", &UI_TeamSettingHead::im_head)
                                                                 .Field("btn_down", &UI_TeamSettingHead::btn_down)
                                                                 .Field("im_select", &UI_TeamSettingHead::im_select)
                                                                 .Operation("SelectMe", &UI_TeamSettingHead::SelectMe)
                                                                 .Operation("DownMe", &UI_TeamSettingHead::DownMe);

// ---- the panel

void UI_TeamSetting::ShowTeam(const std::string& type)
{
    teamType = type;
    b_iAmOpen = true;
    // A mode without a saved team gives an empty list, so all its slots come up empty.
    const std::vector<int> team = ValueOr(TeamDataManager::me->dic_TeamDataOtherMode, type, {});
    for (size_t place = 0; place < grid.size(); ++place) {
        // Slots beyond the open ones are hidden but still filled, so none keeps a role of the team
        // shown before. With roles 7 and 12, the first two slots get heads and the others are
        // emptied.
        grid[place]->object->SetActive(int(place) < _OpenHeadCount());
        if (place < team.size())
            grid[place]->ToHead(team[place]);
        else
            grid[place]->ToEmpty();
    }
    // ToHead and ToEmpty have hidden the buttons for taking roles out, and the toggle has to agree
    // with that.
    toggle->SetOn(false);
    UIManager::uiManager->SetOpenPannel_LastSibling_ShowBlur(*object);
}

void UI_TeamSetting::ShowButtonAndInputAction(std::function<void()> action)
{
    btn_go->pressed.Set(*this, std::move(action));
}

void UI_TeamSetting::ShowHideAllDownBtn()
{
    for (const Ref<UI_TeamSettingHead>& head : grid) head->ShowDownBtn(toggle->IsOn());
}

void UI_TeamSetting::BtnCloseSet()
{
    b_iAmOpen = false;
    teamType.clear();
    // The selection is static and outlives the panel; left alone, a slot would still be marked at
    // the next opening.
    selectHead = nullptr;
    UIManager::uiManager->SetClosePannel(*object);
    UIManager::uiManager->ClearBlur();
    if (TeamDataManager::b_seasonTeamNeedUpdate) TeamDataManager::me->Cloud_SaveNowTeam("season");
}

// ---- one slot

void UI_TeamSettingHead::ToEmpty()
{
    _chKey = -1;
    face->SetActive(false);
    ShowDownBtn(false);
}

void UI_TeamSettingHead::ToHead(int chKey)
{
    _chKey = chKey;
    face->SetActive(true);
    im_head->sprite = UIManager::GetRoleSprite_ChKey(chKey);
    im_quality->sprite = UIManager::GetRoleQualityBGSprite(SaveManager::me->GetTankQuality(chKey));
    ShowDownBtn(false);
}

// Role key 0 is valid and only negative keys mean empty. An empty slot keeps its button hidden
// even when the toggle asks for all of them.
void UI_TeamSettingHead::ShowDownBtn(bool b_show) { btn_down->object->SetActive(b_show && _chKey >= 0); }

void UI_TeamSettingHead::AddChToMe(int chKey)
{
    const std::string& type = object->GetInParents<UI_TeamSetting>()->teamType;
    // Added at the end of the list, whichever slot was chosen. With a team of one, a role put into
    // the fourth slot is seen there now, but stands in the second when ShowTeam runs again. A mode
    // without a team gets its list here.
    TeamDataManager::me->dic_TeamDataOtherMode[type].push_back(chKey);
    TeamDataManager::b_seasonTeamNeedUpdate = true;
    ToHead(chKey);
    UI_TeamSetting::selectHead = nullptr;
    AudioControl::me->GoGUIAudioFormChild(GuiSound::lift);
}

void UI_TeamSettingHead::SelectMe()
{
    // A filled slot cannot be chosen; its role has to be taken out first.
    if (_chKey < 0) UI_TeamSetting::selectHead = *this;
}

void UI_TeamSettingHead::DownMe()
{
    auto& teams = TeamDataManager::me->dic_TeamDataOtherMode;
    if (const auto team = teams.find(object->GetInParents<UI_TeamSetting>()->teamType); team != teams.end()) {
        // Has to come before ToEmpty, which sets _chKey to -1. The later roles move up in the list
        // at once, but their slots stay where they are until ShowTeam runs again.
        const auto place = std::ranges::find(team->second, _chKey);
        if (place != team->second.end()) team->second.erase(place);
    }
    TeamDataManager::b_seasonTeamNeedUpdate = true;
    ToEmpty();
    AudioControl::me->GoGUIAudioFormChild(GuiSound::putBack);
}

// Compared in each frame, so a slot loses its mark when another is chosen without being told.
void UI_TeamSettingHead::OnFrame() { im_select->SetActive(UI_TeamSetting::selectHead == Ref(*this)); }

}  // namespace MyGame
