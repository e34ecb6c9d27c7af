namespace Fenwaith.Content;

/// <summary>The hangar with the main menu. It is the first scene of the game, and opens again after every battle.</summary>
public static class MenuScene
{
    [Scene(AppConstant.SceneMenu)]
    internal static Node Build()
    {
        var hall = new Speaker { Loops = true };
        var applause = new Speaker();
        var music = Music(out var playing, hall: hall);
        return new("Menu")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new Node("Manager")
            {
                new StartManager { Music = music },
                new AchievementController { Sound = applause },
                new ChatManager(),
                new TapPointerController(),
                new BackendMessage(),
                new AppPaused(),
                new QuitAppController(),
                new TouchGestManager(),
                new FacebookAnalytics(),
                music,
                playing,
                hall,
                applause,
            },
            Announcer.Build(),
            Hangar.Build(),
            MainMenuScreen.Build(),
        };
    }

    internal static HangarMusic Music(out Speaker speaker, float volume = 1, Speaker? hall = null)
    {
        speaker = new() { Sound = Library.Find<Sound>(Recordings.HangarMusic), Loops = true };
        return new() { Speaker = speaker, Volume = volume, musicAmbient = hall };
    }

    /// <summary>A short loading screen, shown before the hangar opens after a battle, and before the training starts.</summary>
    [Scene(AppConstant.SceneLoading)]
    internal static Node Loading()
    {
        var isTraining = SceneLoadingManager.SceneToLoad == AppConstant.SceneTutorial;
        var where = isTraining ? Words.Training : Words.ReturningToHangar;
        return new("Loading")
        {
            isTraining ? new LoadingTutorialScreen() : new SceneLoadingManager(),
            new Node("BackEndManager") { new BackEndManager() },
            new Node("Camera") { new Camera { IsMain = true } },
            new Node("Screen")
            {
                new ScreenLayer(),
                Frames.Background(),
                Kit.Column(Kit.Text(where, Theme.Lead, Theme.Soft, side: 0), Parts.Waiting()).Gap(20),
            },
        };
    }
}
