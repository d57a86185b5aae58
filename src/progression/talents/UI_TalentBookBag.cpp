#include "progression/talents/UI_TalentBookBag.h"

#include <algorithm>
#include <vector>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentBookItem.h"
#include "progression/talents/UI_TalentWash.h"
#include "ui/UIManager.h"
#include "ui/widgets/UI_Toggles.h"

namespace MyGame {

using namespace engine;

const Class<UI_TalentBookBag> UI_TalentBookBag::listed =
    Class<UI_TalentBookBag>("UI_TalentBookBag")
        .Field("grid", &UI_TalentBookBag::grid)
        .Field("talentHead", &UI_TalentBookBag::talentHead)
        .Field("btn_pageTuiJian", &UI_TalentBookBag::btn_pageTuiJian)
        .Field("btn_pageQulaityDown", &UI_TalentBookBag::btn_pageQulaityDown)
        .Field("btn_pageQulaityUP", &UI_TalentBookBag::btn_pageQulaityUP)
        .Field("pages", &UI_TalentBookBag::pages)
        .Field("mark_impty", &UI_TalentBookBag::mark_impty);

enum Page { bestFirst = 98, bestLast = 99, recommended = 101 };

void UI_TalentBookBag::OnStarted()
{
    btn_pageTuiJian->pressed.Add(*this, [this] { SelectChoicePannelPage(recommended); });
    btn_pageQulaityDown->pressed.Add(*this, [this] { SelectChoicePannelPage(bestFirst); });
    btn_pageQulaityUP->pressed.Add(*this, [this] { SelectChoicePannelPage(bestLast); });
}

void UI_TalentBookBag::OpenMeAndActiveAllBooks(int _chKey)
{
    chKey = _chKey;
    bool b_anyRecommended = false;
    for (const auto& [line, level] : SaveManager::me->dic_TalentLine_Level) {
        Ref<UI_TalentBookItem>& book = talentBookDic[line];
        if (!book) {
            book = talentHead->object->Copy(grid.Get()).Get<UI_TalentBookItem>();
            book->button->pressed.Add(*this, [book] { UI_TalentWash::me->SelectOneTalentBook(*book); });
        }
        book->ShowOwned(line);
        b_anyRecommended |= B_Recommended(line);
    }
    SelectChoicePannelPage(b_anyRecommended ? recommended : bestFirst);
}

void UI_TalentBookBag::SelectChoicePannelPage(int id)
{
    const SaveManager& player = *SaveManager::me;
    std::vector<int> lines;
    for (const auto& [line, book] : talentBookDic) {
        const bool b_shown =
            UI_Talent::_TalentIsEquipChkey(line) != chKey && (id != recommended || B_Recommended(line));
        book->object->SetActive(b_shown);
        if (b_shown) lines.push_back(line);
    }
    std::ranges::stable_sort(lines, [&](int a, int b) {
        const bool b_less = player.dataTalent[a].quality < player.dataTalent[b].quality;
        const bool b_more = player.dataTalent[a].quality > player.dataTalent[b].quality;
        return id == bestLast ? b_less : b_more;
    });
    for (size_t i = 0; i < lines.size(); ++i) talentBookDic[lines[i]]->object->SetSiblingIndex(int(i));

    const Ref<Button> page = id == recommended ? btn_pageTuiJian
                             : id == bestFirst ? btn_pageQulaityDown
                                               : btn_pageQulaityUP;
    pages->BtnSwitchChange(page->object);
    mark_impty->SetActive(lines.empty());
    UIManager::RestGrid(*grid);
}

// A talent for everybody is not worth a slot of a bench role when its basic attribute is hit points.
bool UI_TalentBookBag::B_Recommended(int _talentLine) const
{
    const SaveManager& player = *SaveManager::me;
    const TalentDataClass& talent = player.dataTalent[_talentLine];
    const bool b_bench = player.dataTankM[chKey].place == Place::Table;
    if (talent.b_recomAll && !(b_bench && talent.attID_3 == 0)) return true;
    return std::ranges::count(UI_Talent::GetThisChRecomTalens(chKey), _talentLine) > 0;
}

}  // namespace MyGame
