#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace engine {
class Material;
}

namespace MyGame {

class AutoFlipScale;
class InfoImageTip;
class TankAI;
class UIBlurSet;
class UI_Description;
class UI_NewGameMask;
class UI_PopLong;
class UI_RoleChat;
struct SkillTriggerDataClass;
struct WaveChildDataClass;
enum class DingWei : int;
enum class ItemQuality : int;
enum class Target : int;
template <class Row>
class TableRef;

using SpriteRef = engine::AssetRef<engine::Sprite>;

enum class Camp { A, B, C, D };

// How a short message shows.
enum class Prompt {
    brief,    // a second
    stacked,  // two seconds, in a stack with others
    strong,   // a second, with a jolt
    lasting,  // four seconds
};

// The UI of a scene: opens and closes every panel, tells the player short things, and knows the names of
// all sprites and models. The login and the lobby scene have one each.
//
// A panel is any object that it opens and closes. A closed one stays active, far outside the screen, and
// whatever it runs goes on. On the panel it looks for, if they are there:
//     its own animator, which gets the trigger "Awake", and its own sound: both start with each opening
//     "btn_retrun", else "btn_close": the button that closes the panel
//     "BG": what the blurred picture of the screen goes behind
class UIManager : public engine::Component {
public:
    static engine::Ref<UIManager> uiManager;

    // ==== panels (UIManager_Panels.cpp)

    void SetOpenPannel_LastSibling(engine::Object& pannel);  // on top of all others
    void SetOpenPannel(engine::Object& pannel);              // just above the lowest
    void SetOpenPannelSetSibling(engine::Object& pannel, int _siblingIndex);
    static constexpr int lastSibling = 99;
    void SetClosePannel(engine::Object& pannel);

    bool IsOpen(const engine::Object& pannel) const;
    engine::Object& TopCanvas() const;  // where panels open now: that of the battle view or of the lobby

    // The two halves of opening and closing: showing the panel, and recording its way back.
    void SetActiveGoodTrue99(engine::Object& pannel, int _siblingIndex);
    void SetActiveGoodFalse(engine::Object& pannel);
    void ToDicOpen(engine::Object& pannel);
    void ToDicClose(engine::Object& pannel);

    // A part of another panel: opens and closes where it hangs.
    void SetChildOpenPannel(engine::Object& pannel);
    void SetChildOpenPannel_NoAniAuido(engine::Object& pannel);
    void SetChildClosePannel(engine::Object& pannel);
    void SetActiveChildGoodTrue99(engine::Object& pannel, bool b_OFFAniAudio);
    void SetActiveChildGoodFalse(engine::Object& pannel);
    void ShowAniAndAudio(engine::Object& pannel);

    // Switches the object itself on and off.
    void ActiveTrue(engine::Object& pannel);
    void ActiveFalse(engine::Object& pannel);
    void AutoActive(ObjectRef pannel);  // the other way than it is

    // Back to the lobby's main view, by pressing the way back of each open panel, the latest first.
    void SetAllPannelClose();
    // Part of it: a page that hides in another way than a closed panel adds here how it leaves.
    engine::Event<> leavingPages;

    void ShowMainPannel();
    void HideMainPannel();
    void ShowMainUIAndCamera();  // the whole canvas of the main view
    void HideMainUIAndCamera();
    void ResetBGImage();  // the lobby's own background

    void SetMainCanvas();
    static engine::Ref<engine::Canvas> canvas;  // as last chosen: battleTopCanvas while it is active, else staticCanvas

    void CloseDescription();  // the open tooltip, if there is one

    static ObjectRef GetChild(const engine::Object& parent, engine::Name name) { return parent.Find(name); }

    // ---- rarely used panels, made when they are needed. None when there is no such panel. The caller
    // opens what it gets; it closes the panel by CloseOnce, and 10 game seconds later the
    // panel is gone.
    ObjectRef CallOnceUI(const std::string& uiName);
    ObjectRef CallOncePackUI(const std::string& uiName);
    ObjectRef CallUI(const std::string& path, const std::string& uiName);  // from any bundle
    void CloseOnceUI(const std::string& uiName);
    void CloseOnce(engine::Object& pannel);  // SetClosePannel, and CloseOnceUI by the name it was called with

    // ==== short messages, waiting, masks (UIManager_Toasts.cpp)

    void CallPrompt(const std::string& content, Prompt aniID);

    // Shows the wait spinner. BackendManager::AskWaiting sets it for a call, a WaitSpinner for a routine; whoever else
    // does clears it again.
    static bool openWait;
    static bool toServing;  // the weapon heads wait while it is set

    // Waiting with a text, such as for a purchase. It stays for at least 1.9 game seconds.
    void CallWaitBuyPannle(bool wait, const std::string& des = "");
    void ForceCloseWaitBuy();      // at once
    static bool b_canClosBuyWait;  // those 1.9 seconds are over

    void ShowCanvasFreezeMask();  // keeps all touches away
    void HideCanvasFreezeMask();
    void ShowCanvasBlackMask();  // fades to black in half a second
    void HideCanvasBlackMask();

    static void CallOverPop(const std::string& des, const std::string& btnName);  // a message with OK only
    void CallLongDesPop(int _dataLine);                                           // a page of the help table
    void CallRoleChat(const std::string& des, engine::Object& parent);            // a speech bubble for 3 seconds

    // Pictures with texts, "UI/InfoImage1-1"; the game pauses meanwhile. _id: 99 is shown each time.
    void CallInfoImageTip(const std::string& cach, int _id, const std::string& clickActionName = "");

    // A banner in the middle; the lobby's guide starts after it (0: none).
    static void ReadyTipBillborad(const std::string& content, int _guideID);
    // Banners at the upper edge, one after another.
    static void CallTipInUpBillborad(const std::string& content);
    static void CallTipInUpBillborad(const std::vector<std::string>& contentList);

    // ==== sprites by their names (UIManager_Assets.cpp). None when there is no such sprite.

    // Roles; assetName is the cell `headCath`, _tankLine the role.
    static SpriteRef GetRoleSmallSprite(const std::string& assetName);
    static SpriteRef GetRoleCardSprite(const std::string& assetName);
    static SpriteRef GetRole3DSprite(const std::string& assetName);
    static SpriteRef GetRoleSprite(const std::string& assetName);
    static SpriteRef GetRoleSprite_ChKey(int _tankLine);  // the small one
    static SpriteRef GetRoleSpriteCard_ChKey(int _tankLine);
    static SpriteRef GetRoleSprite3D_ChKey(int _tankLine);
    static SpriteRef ReturnRoleDingWeiSprite(DingWei dingWei);

    // What lies behind a role, by its grade.
    static SpriteRef GetRoleSprite3DBG(int _quality);
    static SpriteRef GetRoleCardBG(int _quality);
    static SpriteRef GetRoleShadow_Sprite(int _quality);
    static SpriteRef GetRoleQuality_A_Sprite(int _quality);
    static SpriteRef GetRoleQualityBGSprite(int _quality);
    static SpriteRef GetRoleQualityMarkSprite(int _quality);
    static SpriteRef GetRoleQualityBG_Dashbord(int _quality);

    // Items and talents, by their grade.
    static SpriteRef GetQualityBg(ItemQuality quality);
    static SpriteRef GetQualityBgFrID(int _qualityID);
    static SpriteRef GetTalentQualityBigBG(int _quality);
    static SpriteRef GetTalentQualityStar(int _quality);
    static SpriteRef GetTalentQualitySmallMak(int _quality);
    static SpriteRef GetRandomBox(int _quality);

    // Everything else.
    static SpriteRef GetMonsterSprite(const std::string& assetName);
    static SpriteRef GetLordHeadSprite(int id);
    static SpriteRef GetLordHeadSprite(const std::string& assetName);
    static SpriteRef GetTSkillSprite(int _skillD);                   // a trait
    static SpriteRef GetTansferSprite(const std::string& iconPach);  // a skill
    static SpriteRef GetTechSprite(const std::string& iconName);
    static SpriteRef GetTechActiveBGSprite();
    static SpriteRef GetWeaponSprite(const std::string& assetName);
    static SpriteRef GetRankQiZhiSprite(int _rank);  // a flag for the first three
    static SpriteRef GetRankTypeSprite(int _type);
    static SpriteRef GetDiamondShowSprite(const std::string& assetName);
    static SpriteRef GetCampSprite(Camp camp);
    static SpriteRef GetCampBarSprite(Camp camp, int _star);
    static SpriteRef GetSpriteFrmMarkcom(const std::string& pngName);
    static SpriteRef GetTraitsSprite(const std::string& iconName);
    static engine::AssetRef<engine::Texture> GetMap2D(const std::string& mapName);

    // ==== models by the names in tables, "Character/Gunner". None for "0" and for a missing one.

    static ObjectRef GetRolePrefab(const std::string& roleName);
    static ObjectRef GetMonsterPrefab(const std::string& roleName);
    static ObjectRef GetWeaPrefab(const std::string& weaName);
    static ObjectRef GetBattleEffectPrefab(const std::string& abName);
    static ObjectRef GetBulletPrefab(const std::string& abName);

    // Copies out of the pool "battlePool". A layer below 0 leaves the template's own.
    static ObjectRef GetPoolSumonPrefab(const std::string& path, const std::string& name, engine::Vec3 pos, int _layer,
                                        int _poolCount);
    static ObjectRef GetPoolEffectPrefab(const ObjectRef& poolPrefab, engine::Vec3 pos, float _life, int _poolCount,
                                         int _limit, int _layer = -1);
    static void SetGameObjectLayer(engine::Object& obj, int _layer);  // with all below it

    // The waves of a level, "Loop/W00"; empty when they are missing.
    static TableRef<WaveChildDataClass> GetLevelWaveData(const std::string& pathAssetName);

    // Gives a plain look to what this device cannot draw: for all users of the material, or for this model.
    static void RereshMeshShader_FixOutLine_Shared(const ObjectRef& model);
    static void RereshMeshShader_FixOutLine_NoShared(const ObjectRef& model);
    static void SetMaterial_FixOutLine(engine::Material& material);
    static void SetMaterial_PBSOutLine(engine::Material& material);  // the same with the outlined toon shader
    static engine::AssetRef<engine::Shader> GetSshader_FixOutLine();
    static engine::AssetRef<engine::Shader> GetResourceMtShader(const std::string& path);

    // ==== texts, numbers and lists (UIManager_Texts.cpp)

    // Lists inside a cell. An empty cell is logged and gives an empty list. Lists of numbers drop empty
    // parts and read 0 from what is no number; lists of texts keep empty parts.
    static std::vector<int> StringToIntList(const std::string& str);                     // "1|40000"
    static std::vector<float> StringToFloatList(const std::string& str);                 // "0.05|0.2"
    static std::vector<std::string> StringToStringList(const std::string& str);          // "a|b"
    static std::vector<std::string> StringEqualToStringList(const std::string& str);     // "a=b"
    static std::vector<std::string> String__ToStringList(const std::string& str);        // "a_b"
    static std::vector<std::string> StringTwoPointToStringList(const std::string& str);  // "a:b"
    static std::vector<std::string> StringSSToStringList(const std::string& str);        // "a&b"
    static std::vector<std::string> PathStringToPathStringList(const std::string& str);  // "a/b"
    template <class T>
    static void UpdateList(std::vector<engine::Ref<T>>& list)  // drops what has gone
    {
        std::erase_if(list, [](const engine::Ref<T>& entry) { return !entry; });
    }

    static std::string ToThousand(int _value);  // 999, 1.2K, 15.5K, 2M
    static float FloatFixLast(float input, int lastNum);
    static std::string GetRealTime(float _inputSecond);           // "01:02:05"
    static std::string GetRealTime_NoSecond(float _inputSecond);  // "01:02:00"; "<1" up to a minute
    static std::string checkOO(int _a);                           // "07"
    static bool B_IsNumber(const std::string& inputSring);        // a whole one from 0 to 255
    static bool isPowerOfTwo(int n);
    // Shuffles the list and gives the different values among its first ones.
    static std::vector<int> GetRandomInt(std::vector<int>& list, int _getCount);

    static std::string LevelName(const std::string& inputLevelID);         // of "1|40000"; empty for other modes
    static std::string ChapterLevelName(const std::string& inputLevelID);  // the same as a chapter
    static std::string QualityName(int chKey);
    static std::string ReturnTargetText(Target target);  // of a weapon; empty unless the nearest or the farthest
    static std::string ReturnAtkModeText(int _tankLine);
    static std::string ReturnRoleDingWeiText(DingWei dingWei);

    static std::string ReplaceF1(const std::string& des, const std::string& newZF);  // fills in "[f1]"
    static std::string ReplaceF2(const std::string& des, const std::string& newZF);
    static std::string ReplaceF3(const std::string& des, const std::string& newZF);
    static std::string ReplaceF1_AddUnderline(const std::string& des, const std::string& newZF);
    // Replaces what lies between two markers, which stay. Their letter case does not count.
    static std::string TweenReplace(const std::string& text, const std::string& from, const std::string& to,
                                    const std::string& newZF);

    // Descriptions are a title, `titleSeparator` and a body, in the colours of one view.
    static const std::string titleSeparator;
    static std::string GetDescriptionWithoutTitle(const std::string& description);
    static std::string GetDescriptionToLobbyColor(const std::string& description);
    static std::string GetDescriptionToBattleColor(const std::string& description);

    // What raises the numbers in the text of a skill.
    struct SkillBonus {
        float _upDmg = 0;  // skill damage
        float _upZY = 0;   // skill boost
        engine::Ref<TankAI> tankAI;
        std::optional<float> _lobby_upTriSkillPer;  // chance, from a role's talents; else the unit's own counts
    };
    static std::string GetFixedSkillDes(const std::string& skillDes, const SkillTriggerDataClass& skillTrData,
                                        const SkillBonus& bonus);

    static const engine::Colour color_white, color_gray, color_green, color_yellow, color_layerBtn, color_lvBtnGray;
    static const engine::Colour color_red, color_normal;  // not enough, enough
    static const engine::Colour color_white_rgba, color_red_rgba;
    static engine::Colour QualityColor(int _qualityID);
    static engine::Colour GetQualityTextColor32(int _quality);
    static engine::Colour GetQualityFrontNameColor32(int _quality);
    static engine::Colour ReturnRoleDingWeiTextColor(DingWei dingWei);
    static engine::Colour ItemEnouthColor(int _itemLine, int _needCount);  // red while the player has too few
    static std::string QualityColorString(int _quality);                   // "5AB4ED", for texts

    // ==== small things about widgets (UIManager_Widgets.cpp)

    static void SetImageGray(engine::Graphic& image, bool goGray);  // only the look: its button still works
    static void SetImageGrayBlue(engine::Graphic& image, bool goGray);
    static void RestGrid(engine::Object& pannel);        // a list back to its start
    static void RestGridForceY(engine::Object& pannel);  // and then down by its own height
    static void SetTextOrHpSliderScale(engine::Object& tex);
    void ShowTargetStar(int _showStar, int _qID, engine::Object& starParent);
    // A star for each breakthrough; after three the row begins anew in the next grade.
    struct StarRow {
        int count = 0;
        SpriteRef star;
    };
    StarRow GetShowStarAndSprite(int _tupoLevel) const;
    void ShowRoleStar(int chKey, engine::Object& starParent);
    // A role's chips for its next step, with those that an offer would add.
    static void ShowSlider(int chKey, const engine::Ref<engine::Slider>& slider_star, int moreChips = 0);
    static void TweenActive(const engine::Object& ts, bool b_Active);
    static void HeroHeadScriptsCanClickDes(engine::Graphic& head, int _tankLine);  // a tap describes the role

    static bool b_TouchUI();  // the finger is on the UI, not on the field
    static bool IsPointerOverUIObject() { return b_TouchUI(); }
    static bool B_Click();                 // the first finger went down in this frame
    static bool DeviceAutoRotationIsOn();  // in the system's settings
    static void OFF_DeviceAutoFlip();
    static void ON_DeviceAutoFlip();

    // ==== the blurred picture behind a panel, and the time scale (UIManager_Blur.cpp)

    // They open once the picture is there. Whoever closes such a panel calls ClearBlur.
    void SetOpenPannel_LastSibling_ShowBlur(engine::Object& pannel);
    void SetChildOpenPannel_ShowBlur(engine::Object& pannel);
    void ShowBlur(engine::Object& pannel);
    void ShowBlur_InCanvasBG();  // behind the whole main view
    bool B_BlurIsReady() const;  // nothing is left to wait for
    void RawBGSetParentToMe();
    void ClearBlur();
    void ForgetWaitingPanels();
    bool B_UIIsOpen() const;  // some panel shows the blurred picture

    void UITimeScale();           // 1
    void RebackTimeScale();       // that of the battle, if it is on screen and no blurred panel covers it
    void ForceRebackTimeScale();  // that of the battle in any case

    // ==== what the scene file sets

    engine::Ref<engine::Canvas> staticCanvas;     // the main view
    engine::Ref<engine::Canvas> battleTopCanvas;  // on top while the battle is shown
    engine::Ref<engine::Canvas> trendCanvas;      // on top in the lobby
    engine::Ref<engine::Canvas> falseCanvas;      // keeps closed panels; nobody sees it
    engine::Ref<engine::Canvas> bgCanvas;
    engine::Ref<engine::Camera> camera_lobby3D;
    ObjectRef main;
    ObjectRef big_normalBG;

    // ==== shared with other panels

    static bool b_descpriOpen;         // a tooltip is open
    static bool b_saveFlipIsPortrait;  // always false: the game is played in landscape
    std::vector<engine::Ref<AutoFlipScale>> autoFlipList;
    std::vector<engine::Ref<UI_NewGameMask>> newGameMaskList;
    engine::Ref<UI_Description> selectDescription;  // what the tooltip showed before its present source

private:
    engine::Ref<engine::Canvas> messageCanvas;   // over everything else
    ObjectRef promptPanel, promptPanelInBattle;  // templates of a short message
    ObjectRef promptGridPanel;
    ObjectRef waitPannle, waitBuyPannle, maskCanvas, black;
    engine::Ref<UI_PopLong> popLong;
    engine::Ref<UI_RoleChat> uI_RoleChat;
    engine::Ref<InfoImageTip> infoImageTip;
    ObjectRef dialoguePannel;
    engine::Ref<engine::Button> btn_closeDescrip;  // covers the screen while a tooltip is open
    std::vector<ObjectRef> mainClosePannels;       // closed with all others, though nobody opened them
    SpriteRef sp_star0, sp_star1, sp_star2;
    engine::Ref<UIBlurSet> Camera_Blure;
    engine::Ref<engine::RawImage> rawBG, rawBG_inCanvasBG;

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLate() override;

    // ---- panels
    static bool b_canSaveDic;                               // `list_setOpen` has begun
    std::vector<engine::Ref<engine::Button>> list_setOpen;  // the ways back from the open panels, the latest last
    struct OnceUI {
        ObjectRef pannel;
        engine::RoutineHandle destroying;
    };
    std::map<std::string, OnceUI> _uiCache;
    engine::Routine StartSavingIE();
    static engine::Ref<engine::Button> WayBack(const engine::Object& pannel);
    ObjectRef LoadNewUI(const std::string& path, const std::string& uiName);
    void CancelDestroy(const std::string& uiName);
    engine::Routine DestroyUIAfterDelay(std::string uiName);

    // ---- templates by name: nothing is looked for twice while enemies come and shots fly
    static std::map<std::string, ObjectRef> dic_enemyPool, dic_effectPool, dic_bulletPool, dic_sunmonPool;

    // ---- messages
    bool prGridRuning = false;  // its messages move apart
    engine::RoutineHandle cor_promptGridAni;
    bool waitIsNull = false;
    engine::RoutineHandle co_closeWaitBuy;
    int canCloseDelay = 0;
    engine::RoutineHandle co_blackIn;
    void PrompCheckAndRun();
    void PromptGridClearMeAndRestart();
    void ClosePromptGridPanel();
    engine::Routine PromptGridAniIE();
    void CallWaitPannle(bool wait);
    static void WaitBuyCanFalse() { b_canClosBuyWait = true; }
    engine::Routine CloseWaitBuyIE();
    engine::Routine BlackInIE();
    engine::Routine BlackOutIE();

    // ---- blur
    engine::RoutineHandle cor_idleShowBlur;
    struct WaitForBlur {
        ObjectRef pannel;
        void (UIManager::*open)(engine::Object&);
    };
    std::vector<WaitForBlur> list_waitForBlur;
    bool CanBlur() const;
    void StopBlur();
    void StopWaitingForBlur(const engine::Object& pannel);
    void OpenWithBlur(engine::Object& pannel, void (UIManager::*open)(engine::Object&));
    void OpenChildOnStack(engine::Object& pannel);
    void RestartBlur(const ObjectRef& background);
    engine::Routine IdleShowBlur(ObjectRef background);  // none: for rawBG_inCanvasBG

    static const engine::Class<UIManager> listed;
};

// The wait spinner for as long as a routine waits, which may also be stopped.
struct WaitSpinner {
    WaitSpinner() { UIManager::openWait = true; }
    ~WaitSpinner() { UIManager::openWait = false; }
    WaitSpinner(const WaitSpinner&) = delete;
};

}  // namespace MyGame
