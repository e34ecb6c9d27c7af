namespace Fenwaith.Content;

/// <summary>The hangar with the main menu, and the loading screen before it.</summary>
public static class MenuScene
{
    [Scene(AppConstant.SceneMenu)]
    internal static Node Build()
    {
        var ambientSpeaker = new Speaker { Loops = true };
        var applauseSpeaker = new Speaker();
        var music = CreateMusic(ambientSpeaker: ambientSpeaker);
        var backEnd = new BackEndManager();
        var achievements = new AchievementController { Sound = applauseSpeaker };
        var chat = new ChatManager();
        return new Node("Menu")
        {
            new Node("BackEndManager") { backEnd },
            new Node("Manager")
            {
                new StartManager { BackEnd = backEnd, Chat = chat, Achievements = achievements, Music = music },
                achievements,
                chat,
                new MenuTour(),
                new BackendMessage(),
                new AppPaused(),
                new QuitAppController(),
                new TouchGestManager(),
                new FacebookAnalytics(),
                music,
                music.Speaker,
                ambientSpeaker,
                applauseSpeaker,
            },
            Announcer.Build(),
        }.WithChildren(MainMenuScreen.BuildWithHangar());
    }

    /// <summary>Creates the music of the hangar, which the results of a battle play more quietly.</summary>
    internal static HangarMusic CreateMusic(float volume = 1, Speaker? ambientSpeaker = null) => new()
    {
        Speaker = new() { Sound = Library.Find<Sound>(Recordings.HangarMusicPath), Loops = true },
        Volume = volume,
        AmbientSpeaker = ambientSpeaker,
    };

    /// <summary>A short loading screen, shown before the hangar opens after a battle, and before the tutorial starts.</summary>
    [Scene(AppConstant.SceneLoading)]
    internal static Node BuildLoadingScreen()
    {
        var isTraining = SceneLoadingManager.SceneToLoad == AppConstant.SceneTutorial;
        var destination = isTraining ? UiText.Training : UiText.ReturningToHangar;
        return new("Loading")
        {
            isTraining ? new LoadingTutorialScreen() : new SceneLoadingManager(), // loads the next scene
            new Node("BackEndManager") { new BackEndManager() },
            new Node("Camera") { new Camera { IsMain = true } },
            new Node("Screen")
            {
                new ScreenLayer(),
                Backdrops.BuildBackground(),
                Layout.Column(Layout.Text(destination, Theme.LeadFontSize, Theme.MutedText, alignment: Alignment.Centre),
                    ProgressBars.BuildLoadingIndicator()).Gap(20),
            },
        };
    }
}
