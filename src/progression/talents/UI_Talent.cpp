#include "progression/talents/UI_Talent.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "progression/roles/UI_RoleSet.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/talents/UI_TalentPoint.h"
#include "rules/Cells.h"

namespace MyGame {

using namespace engine;

Ref<UI_Talent> UI_Talent::me;

const Class<UI_Talent> UI_Talent::listed =
    Class<UI_Talent>("UI_Talent").Static("me", &UI_Talent::me).Field("allPoints", &UI_Talent::allPoints);

void UI_Talent::OnStarted()
{
    UI_TeamEdit::me->roleShown.Add(*this, [this] { ResetTalentPannle(UI_TeamEdit::me->selectChKey); });
    UI_RoleSet::me->closed.Add(*this, [] { BackendManager::me->Cloud_TalentWash(); });
}

void UI_Talent::ResetTalentPannle(int chKey)
{
    for (const Ref<UI_TalentPoint>& point : allPoints) point->ResetMy(chKey);
}

// ---- who wears what

int UI_Talent::_TalentIsEquipChkey(int _talentLine)
{
    for (const auto& [chKey, worn] : SaveManager::me->dic_ChKey_TalentIDs)
        if (std::ranges::count(worn, _talentLine) > 0) return chKey;
    return -1;
}

std::vector<int> UI_Talent::GetThisChRecomTalens(int chKey)
{
    return Rules::Numbers(SaveManager::me->dataTankM[chKey].recomLines);
}

bool UI_Talent::B_ChkeyIsCotainsTalentRecomLines(int _talentLine, int _chKey)
{
    return SaveManager::me->dataTalent[_talentLine].b_recomAll ||
           std::ranges::count(GetThisChRecomTalens(_chKey), _talentLine) > 0;
}

}  // namespace MyGame
