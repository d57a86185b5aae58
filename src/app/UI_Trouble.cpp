/*
 * Shows the troubles gathered in FileTroubles one at a time and holds the battle meanwhile. A
 * frame without an open notice takes the first trouble, which stays in the list until the player
 * taps the button. That tap may also lead back to the login or, if the game could not start, mark
 * the run as over.
 */
#include "app/UI_Trouble.h"

#include "account/session/BackendManager.h"
#include "battle/GameManager.h"
#include "engine/core/Class.h"
#include "engine/core/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/UI_Loading.h"

namespace MyGame {

using namespace engine;

Ref<UI_Trouble> UI_Trouble::me;

const Class<UI_Trouble> UI_Trouble::listed = Class<UI_Trouble>("UI_Trouble")
                                                 .Static("me", &UI_Trouble::me)
                                                 .Field("b_quit", &UI_Trouble::b_quit)
                                                 .Field("notice", &UI_Trouble::notice)
                                                 .Field("tx_trouble", &UI_Trouble::tx_trouble)
                                                 .Field("btn_trouble", &UI_Trouble::btn_trouble)
                                                 .Operation("Btn_OK", &UI_Trouble::Btn_OK);

static const char* TermOf(FileTrouble::Kind kind)
{
    switch (kind) {
        case FileTrouble::diskFull:
            return "L_ui_diskFull";
        case FileTrouble::cannotWrite:
            return "L_ui_cannotWrite";
        case FileTrouble::locked:
            return "L_ui_fileLocked";
        case FileTrouble::alreadyRunning:
            return "L_ui_alreadyRunning";
        case FileTrouble::fileDamaged:
            return "L_ui_fileDamaged";
        case FileTrouble::settingsDamaged:
            return "L_ui_settingsDamaged";
        case FileTrouble::accountDamaged:
            return "L_ui_accountDamaged";
        case FileTrouble::contentDamaged:
            break;
    }
    return "L_ui_contentMissing";
}

void UI_Trouble::OnCreated()
{
    me = *this;
    // The notice is made before the login scene loads and has to outlive it.
    object->KeepOverScenes();
}

void UI_Trouble::OnFrame()
{
    // The last calls of the session that ends, each tried a few times, meet the same trouble.
    if (quietFrames > 0) {
        // Forgetting comes before the look at the first trouble below, so for 20 frames the same
        // kind is not shown again, while other kinds are.
        --quietFrames;
        FileTroubles::Forget(told);
    }
    if (notice->IsActiveSelf()) return;
    if (const auto trouble = FileTroubles::First()) Show(*trouble);
}

void UI_Trouble::Show(const FileTrouble& trouble)
{
    if (!LG::b_setLanguageOver) Object::Create("LG").Add<LG>();  // the login scene never came to be
    tx_trouble->text = UIManager::ReplaceF1(LG::St(TermOf(trouble.kind)), trouble.path);
    notice->SetActive(true);
    // Btn_OK() releases this hold once it closes the notice; where it returns early, the notice
    // stays open and the battle held.
    GameManager::HoldBattle(*this);
    btn_trouble->GetBelow<Text>()->text = LG::St(b_cannotStart ? "L_tuichu" : "L_queding");
    LogWarning("the player is told: " + tx_trouble->text);
}

void UI_Trouble::Btn_OK()
{
    // When the game cannot start, the notice stays up and nothing is forgotten. Game::IsOver()
    // reads b_quit and so tells whoever runs the frames.
    b_quit = b_cannotStart;
    const auto trouble = FileTroubles::First();
    if (b_quit || !trouble) return;

    const bool b_content = trouble->kind == FileTrouble::contentDamaged;
    if (BackendManager::me && (trouble->b_sessionLost || b_content)) {
        told = trouble->kind;
        // Damaged content gets no quiet frames, so a further trouble of that kind is not swallowed
        // after the return to the login.
        quietFrames = b_content ? 0 : 20;
        Guarded("returning to the login", [] { BackendManager::me->ErrorToRetrun(true); });
    }
    if (b_content) {  // a scene that was built only in part may not find the way by itself
        if (BackendManager::me) BackendManager::me->object->Destroy();
        Guarded("loading the login", [] { Scenes::Load(UI_Loading::login); });
    }
    // Without a login scene there is nothing else to show.
    if (b_content && Scenes::ActiveName().empty()) return;
    // Only now may the trouble go. After the return above it is still in the list and the notice
    // still open, so another tap tries to load the login again.
    FileTroubles::Forget(trouble->kind);
    notice->SetActive(false);
    GameManager::ReleaseBattle(*this);
}

}  // namespace MyGame
