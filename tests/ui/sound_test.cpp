/*
 * Checks which sounds AudioControl and its callers really start, and how muting, repeats and
 * missing sounds are treated. The fixture builds a small tree of sources and fills them with a
 * short clip. Lines and effects are played through copies, so Plays looks for the copy and reads
 * its count, while interface sounds and music are read from their own sources.
 */
#include "engine/audio/AudioSource.h"
#include "progression/summon/AnimatorContrl.h"
#include "ui/AudioControl.h"
#include "ui/game_ui.h"
#include "ui/guides/UI_Dialogue.h"

using namespace engine;
using namespace MyGame;

namespace {

struct Sounds : GameUi {
    Sounds()
    {
        BuildScene(R"(
            <scene>
                <object name="sounds">
                    <AudioControl/>
                    <object name="music">
                        <object name="musci_lobby"><AudioSource/></object>
                        <object name="musci_ready"><AudioSource/></object>
                    </object>
                    <object name="named"><object name="close"><AudioSource/></object></object>
                    <object name="guiAudios"><object name="25"><AudioSource/></object></object>
                </object>
            </scene>)");
        // The markup gives the sources no clips, so they get them here, before a test plays one.
        for (const char* name : {"close", "25", "musci_lobby", "musci_ready"})
            Named(name).Get<AudioSource>()->clip = Beep();
    }
    static AssetRef<Sound> Beep()
    {
        auto beep = std::make_shared<Sound>();
        beep->samples.resize(100);
        return beep;
    }
    Object& Line(const char* name)
    {
        Object& line = Object::Create(name);
        line.Add<AudioSource>().clip = Beep();
        return line;
    }
    // How often copies of it were played.
    static int Plays(const std::string& name)
    {
        // A sound that was never started has no copy and counts as 0. A repeat raises the count of
        // the copy that is there.
        const Ref<Object> copy = World::Find(name + " (Copy)");
        return copy ? copy->Get<AudioSource>()->PlayCount() : 0;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Sounds, "a role speaks every 20 seconds at most, and nobody repeats its line for a while")
{
    AudioControl& audio = *AudioControl::me;
    Object &a = Line("a"), &b = Line("b");
    audio.GoAuodioTalk(a, 7);
    Run(10);
    audio.GoAuodioTalk(b, 7);
    // Role 7 spoke 10 seconds ago, so it stays silent even with another line.
    CHECK(Plays("b") == 0);
    Run(11);
    audio.GoAuodioTalk(b, 7);
    audio.GoAuodioTalk(a, 8);
    CHECK(Plays("b") == 1);
    // Role 8 has not spoken yet, but line a was heard 21 seconds ago, and that is too recent for
    // any role. After 100 more seconds it plays again.
    CHECK(Plays("a") == 1);
    Run(100);
    audio.GoAuodioTalk(a, 8);
    CHECK(Plays("a") == 2);
}

TEST_CASE_FIXTURE(Sounds, "unknown sounds are silent, muting leaves interface sounds running unheard")
{
    AudioControl& audio = *AudioControl::me;
    const AudioSource& close = *Named("close").Get<AudioSource>();
    audio.GoGUIAudio("block");
    audio.GoGUIAudioFormChild(GuiSound(99));
    audio.GoGUIAudioFormChild(GuiSound::lift);
    // The number of the enum value is the name of the child: lift is looked up as "25". The two
    // unknown sounds before it must simply do nothing.
    CHECK(Named("25").Get<AudioSource>()->PlayCount() == 1);

    audio.BtnSetAudio(true);
    audio.GoGUIAudio("close");
    // The muted interface sound still runs, with its gain at 0, whereas a muted effect such as
    // "shot" is not started at all.
    CHECK(close.PlayCount() == 1);
    CHECK(close.b_mute);
    CHECK(close.Gain() == 0);
    audio.GoAuodio(Line("shot"));
    CHECK(Plays("shot") == 0);
    // Switched back so that the muting does not reach later tests.
    audio.BtnSetAudio(false);
}

TEST_CASE_FIXTURE(Sounds, "a card's clip plays its sound anew each time, and needs none")
{
    AnimatorContrl& card = Object::Create("card").Add<AnimatorContrl>();
    Object& turning = Line("turning");
    // A clip may carry no sound, and the call has to put up with that.
    card.Gacha_Audio(nullptr);
    card.Gacha_Audio(turning);
    Run(1);
    card.Gacha_Audio(turning);
    CHECK(Plays("turning") == 2);
}

TEST_CASE_FIXTURE(Sounds, "music that is asked for by name takes the place of the other")
{
    AudioControl::me->GoMusic();
    // Starting one piece by name has to stop the lobby music, or both would be heard together.
    AudioControl::me->GoGUIMusic("musci_ready");
    CHECK(Named("musci_ready").Get<AudioSource>()->IsPlaying());
    CHECK_FALSE(Named("musci_lobby").Get<AudioSource>()->IsPlaying());
}

TEST_CASE_FIXTURE(Sounds, "a dialogue's voice stays for five seconds; a task's number is none")
{
    WriteTemplate("battle_mine", "audio_hello", "<object name='hello'><AudioSource/></object>");
    Object& box = Object::CreateUI("box");
    UI_Dialogue& dialogue = box.Add<UI_Dialogue>();
    dialogue.SetEnabled(false);  // it has no player to speak to
    // "12" is a task's number and must add nothing. "Audio_Hello" is found in lower case and adds
    // one child to the box, which is still there after 4.9 seconds and gone after 5.1.
    for (const char* name : {"12", "Audio_Hello"}) dialogue.CallTalkAudio(name);
    Run(4.9f);
    CHECK(box.ChildCount() == 1);
    Run(0.2f);
    CHECK(box.ChildCount() == 0);
}
