// Who is how old, for builds that have to know: minors may only play at certain hours.
#include <algorithm>

#include "account/login/IDCardVerification.h"
#include "account/login/LoginCheck.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Times.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

using namespace engine;

// ---- by the account

Routine LoginCheck::GetCheckUserAge(bool b_frmIDCheckOver)
{
    Log("检测是否未成年...");  // is this a minor?
    // An age that is still being saved has to be finished first, or the request below could
    // overtake it. Right after an identity check another three seconds pass before the backend is
    // asked.
    co_await Until([] { return !BackendManager::me->saveAgeDoing; });
    if (b_frmIDCheckOver) co_await Seconds(3);
    BackendManager::me->GetUserAge(b_frmIDCheckOver);
    Log("获取玩家年纪...");  // asks for the age
    co_await Until([] { return !BackendManager::b_getAgeDoing; });

    const int age = BackendManager::me->_userAge;
    // 17 is still a minor and 18 is not, while -1 leads to the identity form. The curfew is tested
    // before the lobby, so it also holds for a minor who is already in there.
    const bool b_minor = age >= 1 && age <= 17;
    if (age == -1) {
        Log("弹出身份认证界面");  // asks who the player is
        CallIdCardPannel();
    } else if (b_minor && BackendManager::me->isNotLessAgeTime) {
        SendAway();
    } else if (LobbyManager::me) {
        // Nobody in the lobby needs LoginSet again, so an adult changes nothing here and a minor
        // merely has this panel put away.
        if (b_minor) object->SetActive(false);
    } else if (b_minor) {
        CallLess18Age();
    } else {
        LoginSet();
    }
}

// "Minors may play on Fridays, weekends and holidays from 20 to 21 h. It is curfew now: you cannot enter."
void LoginCheck::SendAway()
{
    UI_PopCom::me->CallForcePopCom(
        "根据《关于防止未成年人沉迷网络游戏工作的通知》，您可以游玩的时间：周五，周六，周日和法定节假日每日20时-"
        "21时，现在是宵禁时间，您无法进入游戏",
        "退出", "时间限制");
    UI_PopCom::me->OnOK(*this, [] { BackendManager::me->ErrorToRetrun(true); });
    ShowWaitAni(false);
}

// The notice stands while the game is already loading.
void LoginCheck::CallLess18Age()
{
    // The wait goes first because it keeps the login panel hidden by its size. Btn_Less18AgeOK
    // brings it back when the notice is closed, as LoginSet may still be running.
    ShowWaitAni(false);
    less18AgePannel->SetActive(true);
    LoginSet();
}

void LoginCheck::Btn_Less18AgeOK()
{
    ShowWaitAni(true);
    less18AgePannel->SetActive(false);
}

// ---- by the identity card

void LoginCheck::CallIdCardPannel()
{
    Log("CallIdCardPannel");
    if (LobbyManager::me) {  // out of the settings, to where the form was
        // As a sibling of this object the form no longer disappears when GetCheckUserAge switches
        // the object off.
        idCardCheckP->SetParent(&*object->Parent(), Keep::local);
        idCardCheckP->SetLast();
    }
    UIManager::uiManager->ActiveTrue(*idCardCheckP);
    ShowWaitAni(false);
    btn_goIdCardCheck->pressed.Set(*this, &LoginCheck::GoCheckIDCard);
}

void LoginCheck::GoCheckIDCard()
{
    const std::string &name = InputName->GetText(), &number = inputID->GetText();
    const int length = Length16(number);
    // Any length other than 18 goes to the older check, which refuses all but 15 digits, so odd
    // lengths need no case of their own.
    const bool b_known = length == 18 ? CheckIdCard18(number) : CheckIdCard15(number);
    struct Mistake {
        bool b_made;
        const char* text;
        Prompt kind;
    };
    // The order matters, since the first mistake found is the one that is told. An empty number
    // fails the last three rows, yet the player reads that it is missing. An empty name needs its
    // own row because IsChinaName accepts it.
    const Mistake mistakes[] = {
        {name.empty(), "请输入正确的姓名", Prompt::brief},                                // no name
        {!IsChinaName(name), "需输入中文名", Prompt::strong},                             // not a Chinese one
        {number.empty(), "请输入正确的身份证件号码", Prompt::brief},                      // no number
        {length != 15 && length != 18, "请输入18位或15位的身份证号码", Prompt::lasting},  // wrong length
        {!b_known, "请输入正确的身份证号码", Prompt::lasting},                            // no such number
    };
    const auto first = std::ranges::find(mistakes, true, &Mistake::b_made);
    if (first != std::end(mistakes)) return UIManager::uiManager->CallPrompt(first->text, first->kind);

    idCardCheckP->SetActive(false);
    // The number comes before the name here. Both are strings, so the compiler would not notice an
    // exchange.
    Get<IDCardVerification>()->GoCheckWeb(number, name);
    StartRoutine(IDCardCheking());
}

Routine LoginCheck::IDCardCheking()
{
    {
        // The block ends the spinner as soon as a status of 0 or more has come, before a prompt or
        // form appears.
        const WaitSpinner spinner;
        co_await Until([] { return IDCardVerification::_statusCode >= 0; });
    }

    // Putting -1 back makes the next check wait for its own answer instead of taking this one.
    const int status = std::exchange(IDCardVerification::_statusCode, -1);
    Log("_statusCode = " + std::to_string(status));
    if (status != 0) {
        UIManager::uiManager->ActiveTrue(*idCardCheckP);
        // "The details are wrong, code:"
        UIManager::uiManager->CallPrompt("身份信息有误，返回码：" + std::to_string(status), Prompt::lasting);
        InputName->SetText("");
        inputID->SetText("");
        co_return;
    }

    const int age = IDCardVerification::_age;
    Preferences::SetInt("SaveCard", 1);
    UIManager::uiManager->CallPrompt("认证成功", Prompt::brief);  // verified
    // GetCheckUserAge waits for this saving to end before it asks for the age again, so it has to
    // begin before that routine.
    BackendManager::me->SetUserAge(std::to_string(age));
    BackendManager::me->_userAge = age;
    if (age < 18) {
        StartRoutine(GetCheckUserAge(true));
        co_return;
    }
    ShowWaitAni(true);
    if (!LobbyManager::me) LoginSet();
}

bool LoginCheck::IsChinaName(const std::string& inputName)
{
    // TakeCharacter shortens the rest by one letter each time, which ends the loop. A single
    // letter outside the range, such as a Latin one or a space, refuses the whole name.
    for (std::string_view rest = inputName; !rest.empty();) {
        const char32_t letter = TakeCharacter(rest);
        if (letter < 0x4E00 || letter > 0x9FBB) return false;
    }
    return true;
}

static bool IsDigits(std::string_view text) { return text.find_first_not_of("0123456789") == text.npos; }

// The first two digits name one.
static bool IsProvince(std::string_view code)
{
    constexpr std::string_view provinces =
        "11 12 13 14 15 21 22 23 31 32 33 34 35 36 37 41 42 43 44 45 46 50 51 52 53 54 61 62 63 64 65 71 81 82 91";
    // The codes are parted by spaces, so two digits can match nothing but a whole entry. Callers
    // check for digits first.
    return provinces.find(code) != provinces.npos;
}

static bool IsDate(const std::string& year, const std::string& month, const std::string& day)
{
    DateTime date;
    return ReadTime(year + "-" + month + "-" + day, date);
}

bool LoginCheck::CheckIdCard18(const std::string& idNumber)
{
    // The length comes first, as the substrings and indexes below rely on it. The last place is
    // left out of the digit test because it may be an X.
    if (idNumber.size() != 18 || !IsDigits(idNumber.substr(0, 17)) || idNumber[0] == '0') return false;
    if (!IsProvince(idNumber.substr(0, 2))) return false;
    if (!IsDate(idNumber.substr(6, 4), idNumber.substr(10, 2), idNumber.substr(12, 2))) return false;

    constexpr int weights[] = {7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2};
    int sum = 0;
    for (size_t i = 0; i < std::size(weights); ++i) sum += (idNumber[i] - '0') * weights[i];
    // The remainder picks the check character: a sum of 167 leaves 2 and asks for X, while a
    // remainder of 0 asks for 1. A small x is accepted too.
    return std::toupper(static_cast<unsigned char>(idNumber[17])) == "10X98765432"[sum % 11];
}

// The older form has no check digit.
bool LoginCheck::CheckIdCard15(const std::string& idNumber)
{
    // The year has two digits here, so month and day start two places earlier than in the longer
    // form.
    return idNumber.size() == 15 && IsDigits(idNumber) && idNumber[0] != '0' && IsProvince(idNumber.substr(0, 2)) &&
           IsDate(idNumber.substr(6, 2), idNumber.substr(8, 2), idNumber.substr(10, 2));
}

}  // namespace MyGame
