#include "progression/talents/UI_TalentBookBag.h"

#include <algorithm>
#include <utility>

#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentBookItem.h"
#include "progression/talents/UI_TalentWash.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/widgets/UI_Toggles.h"

namespace MyGame {

using namespace engine;

Ref<UI_TalentBookBag> UI_TalentBookBag::me;

const Class<UI_TalentBookBag> UI_TalentBookBag::listed =
    Class<UI_TalentBookBag>("UI_TalentBookBag")
        .Static("me", &UI_TalentBookBag::me)
        .Field("grid", &UI_TalentBookBag::grid)
        .Field("btn_pageTuiJian", &UI_TalentBookBag::btn_pageTuiJian)
        .Field("btn_pageQulaityDown", &UI_TalentBookBag::btn_pageQulaityDown)
        .Field("btn_pageQulaityUP", &UI_TalentBookBag::btn_pageQulaityUP)
        .Field("pages", &UI_TalentBookBag::pages)
        .Field("mark_impty", &UI_TalentBookBag::mark_impty);

void UI_TalentBookBag::OnStarted()
{
    const std::pair<Ref<Button>, int> buttons[] = {
        {btn_pageTuiJian, 101}, {btn_pageQulaityDown, 98}, {btn_pageQulaityUP, 99}};
    for (const auto& [button, page] : buttons)
        button->pressed.Add(*this, [this, button = button, page = page] {
            UI_Talent::me->SelectChoicePannelPage(page);
            pages->BtnSwitchChange(button->object);
        });
    HideTuiJianPageBtn();
}

void UI_TalentBookBag::OpenMeAndActiveAllBooks()
{
    if (std::exchange(b_notNeedWait, false)) return;

    object->SetActive(true);
    StopMyCoroutine();
    UIManager::uiManager->CallWaitBuyPannle(true, LG::St("L_tip_budopeing"));
    b_showing = true;
    co_bookInMy = StartRoutine(ShowBooksIE());
}

void UI_TalentBookBag::CloseMeAndActiveAllBooks()
{
    UIManager::uiManager->SetClosePannel(*object);
    StopMyCoroutine();
    if (object->IsActive()) co_bookInMy = StartRoutine(HideBooksIE());
}

void UI_TalentBookBag::ShowTuiJianPageBtn() { btn_pageTuiJian->object->SetActive(true); }
void UI_TalentBookBag::HideTuiJianPageBtn() { btn_pageTuiJian->object->SetActive(false); }

void UI_TalentBookBag::StopMyCoroutine()
{
    StopRoutine(co_bookInMy);
    if (std::exchange(b_showing, false)) UIManager::uiManager->ForceCloseWaitBuy();
}

Routine UI_TalentBookBag::ShowBooksIE()
{
    const std::vector<Ref<UI_TalentBookItem>> books = grid->GetAllBelow<UI_TalentBookItem>(true);
    for (const Ref<UI_TalentBookItem>& book : books) {
        book->object->SetActive(true);
        book->Show(book->_talentLine, -1);  // its level may have risen
        book->status = UI_TalentBookItem::Status::inTalentBookBag;
        co_await NextFrame();
    }

    b_showing = false;
    UIManager::uiManager->ForceCloseWaitBuy();
    if (UI_TalentWash::me->b_Opening) {
        object->SetParent(UI_TalentWash::me->bagPoint.Get(), Keep::local);
        object->SetAnchored({0, 0});
        ShowTuiJianPageBtn();
        ClickMoRenPage();
    } else {
        UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    }
    object->SetLocalScale(Vec3(1));
    mark_impty->SetActive(books.empty());
}

Routine UI_TalentBookBag::HideBooksIE()
{
    const std::vector<Ref<UI_TalentBookItem>> books = grid->GetAllBelow<UI_TalentBookItem>(true);
    for (const Ref<UI_TalentBookItem>& book : books) {
        book->object->SetActive(false);
        co_await NextFrame();
    }
}

// The page to begin with: the recommended talents, if there are any to choose.
void UI_TalentBookBag::ClickMoRenPage()
{
    const auto b_offered = [](int line) {
        return UI_Talent::me->talentBookDic.contains(line) && !UI_Talent::RoleIsEquipThisTalent(line);
    };
    const bool b_any = std::ranges::any_of(UI_Talent::RecommendedForSelected(), b_offered);
    (b_any ? btn_pageTuiJian : btn_pageQulaityDown)->Press();
}

}  // namespace MyGame
