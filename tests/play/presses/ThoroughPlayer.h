#pragma once
#include <cstdio>

#include "play/lobby_player.h"
#include "play/presses/Changes.h"

std::vector<std::string> AllWays();

// Presses each kind of button in the lobby and tells what that changes. Each press that changes something has a copy of
// the process for itself, so that none meets what another one has done.
class ThoroughPlayer : public LobbyPlayer {
public:
    // Also presses the kinds of a panel one after the other: `b_inTurn`.
    ThoroughPlayer(const PlayedGame& game, bool b_inTurn);
    ~ThoroughPlayer() override;

    // A paragraph for each way: what the panel shows, and what its buttons do.
    std::string PressEverything(const std::vector<std::string>& ways);

private:
    using Button = engine::Ref<engine::Object>;

    const PlayedGame& game;
    const bool b_inTurn;
    std::FILE* const list;  // shared by all copies
    bool b_silent = false;

    Belongings had;
    Screenful onScreen;
    std::map<std::string, Screenful> seen;  // in each panel, when the player last looked at it
    bool b_changed = false;                 // what a panel shows, by the last press
    std::set<std::string> tappedOn;         // a button, and what has come up behind it

    int InCopy(const std::function<int()>& work);  // gives back what the work does, 0 to 255
    void Tell(int depth, const std::string& line);
    void TellScreen();
    void TellChanges(const std::string& when, const Screenful& before);
    std::string TakeList();

    bool GoAndLook(const std::string& way);
    void StepOut();
    void LeaveFor(const std::string& panel);
    void Return(bool b_tell);
    void GoAllWays(std::vector<std::string> ways);

    bool IsThere(const Button& button) const;
    std::vector<Button> OfKind(const std::string& kind) const;
    void FillIn();

    void PressEachKind(const std::string& way);
    bool PressAndLeave(const std::string& way, const Button& button);  // whether the player has the same as before
    void TurnToTheEnd(const Button& button, const std::string& panel);
    void VisitAgain(const std::string& way, const std::string& panel, const std::string& kind);
    void PressInTurn(const std::string& way, const std::set<std::string>& kinds);

    void Press(int depth, const std::string& name, const Button& button);  // and agrees to what is asked then
    std::string PressSilently(const Button& button);                       // gives back what the player then has
    std::string Notices(const Screenful& soon) const;
    void TapOn(const std::string& name, const engine::Vec4& area);  // where the button was
};
