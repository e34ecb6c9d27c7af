using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests what happens when the hangar opens.</summary>
public sealed class HangarStartTests
{
    [Fact]
    public void Hangar_plays_either_music_or_ambient_sound()
    {
        using var game = OpenHangar();
        var music = StartManager.Instance!.Music;
        Assert.Equal((true, false), (music.Speaker.IsPlaying, music.AmbientSpeaker!.IsPlaying));
        OptionsPanelController.Instance!.Switch(SwitchOption.Music, isOn: false);
        Assert.Equal((false, true), (music.Speaker.IsPlaying, music.AmbientSpeaker.IsPlaying));
        UserSettings.Instance.IsMusic = true; // simulates loading another player's profile
        game.Advance(0.1);
        Assert.Equal((true, false), (music.Speaker.IsPlaying, music.AmbientSpeaker.IsPlaying));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Lobby_follows_the_music_setting_until_it_is_switched_there(bool isMusicOn)
    {
        using var game = OpenHangar();
        OptionsPanelController.Instance!.Switch(SwitchOption.Music, isMusicOn);
        Scenes.Load(AppConstant.SceneLobby);
        game.Advance(0.5);
        var music = LobbyManageruUI.Instance!.Music;
        Assert.Equal(isMusicOn, music.IsPlaying);
        Scenes.Find<LobbySounduUI>("Music")!.OnClickSoundSwitch();
        Assert.Equal(!isMusicOn, music.IsPlaying);
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(0.5);
        OptionsPanelController.Instance!.Switch(SwitchOption.Music, isMusicOn); // the player changes the setting back
        Scenes.Load(AppConstant.SceneLobby);
        game.Advance(0.5);
        Assert.Equal(isMusicOn, LobbyManageruUI.Instance!.Music.IsPlaying);
    }

    [Fact]
    public void Language_can_be_changed_back_while_the_menu_reloads()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content, Platform = new ImpatientLanguageSwitcher() });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        var (stableFrameCount, hasChangedLanguage) = (0, false);
        List<Label> labels = [];
        App.FrameStarting += () =>
        {
            stableFrameCount = Scenes.IsChanging ? 0 : stableFrameCount + 1;
            if (stableFrameCount < 10) return;
            if (hasChangedLanguage) App.Quit();
            else OptionsPanelController.Instance!.OnChangeTranslation(1);
            hasChangedLanguage = true;
        };
        App.Quitting += () => Scenes.Find("Play")!.GetBelow(labels);
        game.Run();
        Assert.Equal("Play", labels[0].Text);
    }

    /// <summary>Switches the language back to English while the menu is still reloading.</summary>
    private sealed class ImpatientLanguageSwitcher : IPlatform
    {
        public bool PrepareScene(Node scene)
        {
            OptionsPanelController.Instance?.OnChangeTranslation(0);
            return true;
        }

        public void Open(int width, int height) { }
        public void FinishFrame(GameHost game) { }
        public void Draw(Stage stage) { }
        public byte[] TakeScreenshot() => [];
        public void Dispose() { }
    }

    [Fact]
    public void Announcer_reports_a_new_chat_message_once_until_it_is_read()
    {
        using var game = OpenHangar();
        var (announcer, chatPanel) = (AudioController.Instance!.AudioLists[0], ChatPanelController.Instance!);
        Social.Instance.Notices.In(ActualChatPanel.Platoon).AddUnread(); // simulates a message from before the menu opened
        game.Advance(8);
        Assert.True(double.IsFinite(announcer.Groups[Announcement.Welcome].LastPlayTime));
        Assert.Equal((true, false), (IsMessageAnnounced(ActualChatPanel.Private), IsMessageAnnounced(ActualChatPanel.Private)));
        chatPanel.Open(ActualChatPanel.Private);
        game.Advance(5);
        Assert.False(IsMessageAnnounced(ActualChatPanel.Clan)); // the player can see the marker on this tab
        chatPanel.Close();
        Assert.True(IsMessageAnnounced(ActualChatPanel.Private));

        bool IsMessageAnnounced(ActualChatPanel page)
        {
            Social.Instance.Notices.In(page).AddUnread();
            game.Advance(0.1);
            var isHeard = announcer.VoiceSpeaker.IsPlaying;
            game.Advance(5);
            return isHeard;
        }
    }

    [Fact]
    public void Player_with_a_motion_controller_is_asked_once_to_set_it_up()
    {
        using var game = OpenHangar(static () => ExternalServices.MotionController = new FakeMotionController());
        game.Advance(2);
        Assert.True(SignedInGame.IsMessageShown(SystemMessages.SetUpController));
        SignedInGame.Window!.Hide();
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(3);
        Assert.False(SignedInGame.IsMessageShown(SystemMessages.SetUpController)); // the game may show another offer instead
    }

    [Fact]
    public void Hangar_hall_is_complete_as_soon_as_the_lobby_opens()
    {
        using var game = OpenHangar();
        while (!IsHallComplete()) game.Advance(0.1);
        Scenes.Load(AppConstant.SceneLobby);
        while (Scenes.Name != AppConstant.SceneLobby) game.Advance(0.02, 0.02);
        Assert.True(IsHallComplete());

        static bool IsHallComplete() =>
            Scenes.Find("Rows") is { } rows && rows.ChildCount == 3 * rows.Get<BackgroundVehicles>()!.Vehicles.Count;
    }

    [Fact]
    public void Premium_account_ends_in_the_hangar_when_its_time_is_up()
    {
        using var game = OpenHangar();
        var indicator = TopPanelController.Instance!.PremiumIndicator.Node;
        var settings = UserSettings.Instance;
        settings.EndPlatinum = Clock.Local.AddHours(2).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture);
        settings.IsPlatinum = true;
        game.Advance(1.5);
        Assert.Equal((true, true), (settings.IsPlatinum, indicator.IsOn));
        Clock.Local = Clock.Local.AddHours(3);
        game.Advance(1.5);
        Assert.Equal((false, false), (settings.IsPlatinum, indicator.IsOn));
    }

    private static GameHost OpenHangar(Action? prepare = null)
    {
        var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        prepare?.Invoke();
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(0.5);
        return game;
    }

    private sealed class FakeMotionController : IMotionController
    {
        public bool IsConnected => true;
        public float Pitch => 0;
        public float Yaw => 0;
        public void Start() { }
        public bool IsDown(int key) => false;
    }
}
