using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests what happens when the hangar opens.</summary>
public sealed class HangarStartTests
{
    [Fact]
    public void Hangar_plays_either_music_or_ambient_sound()
    {
        using var game = Open();
        var music = StartManager.Instance!.Music;
        Assert.Equal((true, false), (music.Speaker.IsPlaying, music.musicAmbient!.IsPlaying));
        OptionsPanelController.Instance!.OnChangeMusic(isOn: false);
        Assert.Equal((false, true), (music.Speaker.IsPlaying, music.musicAmbient.IsPlaying));
        UserSettings.Instance.IsMusic = true; // another player's profile has been loaded
        game.Advance(0.1);
        Assert.Equal((true, false), (music.Speaker.IsPlaying, music.musicAmbient.IsPlaying));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Lobby_follows_the_music_setting_until_it_is_switched_there(bool isMusic)
    {
        using var game = Open();
        OptionsPanelController.Instance!.OnChangeMusic(isMusic);
        Scenes.Load(AppConstant.SceneLobby);
        game.Advance(0.5);
        var music = LobbyManageruUI.Instance!.music;
        Assert.Equal(isMusic, music.IsPlaying);
        Scenes.Find<LobbySounduUI>("Music")!.OnClickSoundSwitch();
        Assert.Equal(!isMusic, music.IsPlaying);
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(0.5);
        OptionsPanelController.Instance!.OnChangeMusic(isMusic); // the player changes the setting back
        Scenes.Load(AppConstant.SceneLobby);
        game.Advance(0.5);
        Assert.Equal(isMusic, LobbyManageruUI.Instance!.music.IsPlaying);
    }

    [Fact]
    public void Language_can_be_changed_back_while_the_menu_reloads()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content, Platform = new ImpatientLanguageSwitcher() });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        var (quietFrames, hasChosen) = (0, false);
        List<Label> words = [];
        App.Deliveries += () =>
        {
            quietFrames = Scenes.IsChanging ? 0 : quietFrames + 1;
            if (quietFrames < 10) return;
            if (hasChosen) App.Quit();
            else OptionsPanelController.Instance!.OnChangeTranslation(1);
            hasChosen = true;
        };
        App.Quitting += () => Scenes.Find("Play")!.GetBelow(words);
        game.Run();
        Assert.Equal("Play", words[0].Text);
    }

    /// <summary>Switches back to English as soon as the menu reloads.</summary>
    private sealed class ImpatientLanguageSwitcher : IPlatform
    {
        public bool PrepareScene(Node scene)
        {
            OptionsPanelController.Instance?.OnChangeTranslation(0);
            return true;
        }

        public void Open(int width, int height) { }
        public void ReadInput(GameHost game) { }
        public void Show(Stage stage) { }
        public byte[] TakeScreenshot() => [];
        public void Dispose() { }
    }

    [Fact]
    public void Announcer_reports_a_new_chat_message_once_until_it_is_read()
    {
        using var game = Open();
        var (voice, messages) = (AudioController.Instance!.AudioLists[0], ChatPanelController.Instatce!);
        NotificationController.AddUnread(ActualChatPanel.Platoon); // this message arrived earlier
        game.Advance(8);
        Assert.True(double.IsFinite(voice.Groups[Announcement.Welcome].LastPlay));
        Assert.Equal((true, false), (Hears(ActualChatPanel.Private), Hears(ActualChatPanel.Private)));
        messages.Open(ActualChatPanel.Private);
        game.Advance(5);
        Assert.False(Hears(ActualChatPanel.Clan)); // the player can see the marker on this tab
        messages.HidePanel();
        Assert.True(Hears(ActualChatPanel.Private));

        bool Hears(ActualChatPanel tab)
        {
            NotificationController.AddUnread(tab);
            game.Advance(0.1);
            var isHeard = voice.MainSource.IsPlaying;
            game.Advance(5);
            return isHeard;
        }
    }

    [Fact]
    public void Player_with_a_motion_controller_is_asked_once_to_set_it_up()
    {
        using var game = Open(static () => ExternalServices.MotionController = new Controller());
        game.Advance(2);
        Assert.True(AccountGame.IsMessageShown(SystemMessages.SetUpController));
        AccountGame.Window!.HideThis();
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(3);
        Assert.False(AccountGame.IsMessageShown(SystemMessages.SetUpController)); // the game may show another offer instead
    }

    [Fact]
    public void Hangar_hall_is_complete_as_soon_as_the_lobby_opens()
    {
        using var game = Open();
        while (!IsWhole()) game.Advance(0.1);
        Scenes.Load(AppConstant.SceneLobby);
        while (Scenes.Name != AppConstant.SceneLobby) game.Advance(0.02, 0.02);
        Assert.True(IsWhole());

        static bool IsWhole() =>
            Scenes.Find("Rows") is { } rows && rows.ChildCount == 3 * rows.Get<HangarRows>()!.Rows.Count;
    }

    private static GameHost Open(Action? before = null)
    {
        var game = GameHost.Start(new() { Content = WholeGame.Content });
        before?.Invoke();
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(0.5);
        return game;
    }

    private sealed class Controller : IMotionController
    {
        public bool IsConnected => true;
        public float Pitch => 0;
        public float Yaw => 0;
        public void Start() { }
        public bool IsDown(int key) => false;
    }
}
