#pragma once

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_Toggles;

// Shows the books of UI_Talent, in three orders. They come and go one a frame.
class UI_TalentBookBag : public engine::Component {
public:
    static engine::Ref<UI_TalentBookBag> me;
    engine::Ref<engine::Object> grid;  // carries the books
    bool b_notNeedWait = false;        // leaves out the next opening

    void OpenMeAndActiveAllBooks();  // inside UI_TalentWash while that is open, else by itself
    void CloseMeAndActiveAllBooks();
    void ShowTuiJianPageBtn();  // TuiJian: recommended
    void HideTuiJianPageBtn();
    void StopMyCoroutine();

private:
    engine::Ref<engine::Button> btn_pageTuiJian, btn_pageQulaityDown, btn_pageQulaityUP;
    engine::Ref<UI_Toggles> pages;
    engine::Ref<engine::Object> mark_impty;  // the player has no talent
    engine::RoutineHandle co_bookInMy;
    bool b_showing = false;  // the books are coming, behind the wait panel

    void OnCreated() override { me = *this; }
    void OnStarted() override;
    engine::Routine ShowBooksIE();
    engine::Routine HideBooksIE();
    void ClickMoRenPage();

    static const engine::Class<UI_TalentBookBag> listed;
};

}  // namespace MyGame
