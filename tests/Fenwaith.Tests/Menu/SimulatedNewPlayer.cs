using System.Threading;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Simulates a new player, who reads the texts on the screen and uses only the keyboard and the mouse.</summary>
internal class SimulatedNewPlayer(GameHost game)
{
    private const double FrameSeconds = 1 / 30.0;
    private readonly ScriptedPlayer _scriptedPlayer = new(game);

    /// <summary>Called with the name of each stage that the player reaches, for example to take screenshots.</summary>
    public Action<string> StageReached { get; init; } = static _ => { };

    public void ChooseVoice(string voiceName)
    {
        AdvanceUntil("the question about the voice", static () => FindLabel(UiText.ChooseVoice) != null);
        Wait(0.5); // until the window has faded in
        StageReached("voice");
        Click(voiceName);
        AdvanceUntil("the menu", static () => FindLabel(UiText.Play) != null);
        Wait(0.5);
        StageReached("hangar");
    }

    /// <summary>Signs in on a device that only has the player's name and password, and downloads the profile.</summary>
    public void SignIn(string nick, string password)
    {
        Preferences.Set(ProfileKeys.AccountName, nick);
        Secrets.Set(ProfileKeys.Password, password);
        ChooseVoice("Deutsch, weiblich");
        AdvanceUntil("the profile", static () => BackEndManager.Instance is { IsBestBackupUploaded: true });
    }

    /// <returns>How many seconds the tutorial took.</returns>
    public double PlayTutorial()
    {
        Click(UiText.Training, "MenuButton");
        AdvanceUntil("the tutorial", static () => TutorialManager.Instance != null && Scenes.Find("UITutorial") != null);
        Wait(1);
        var startTime = Clock.Now;
        var tutorial = TutorialManager.Instance!;
        var missionIndex = -1;
        AdvanceUntil("the end of the tutorial", () =>
        {
            var activeMission = tutorial.Missions.Index().FirstOrDefault(static mission =>
                mission.Item.State == TutorialMissionState.Active);
            if (activeMission.Item == null) return FindLabel(UiText.TrainingIsOver) != null;
            if (activeMission.Index != missionIndex)
            {
                missionIndex = activeMission.Index;
                Wait(0.5); // a drone may be about to appear
                StageReached($"training-{missionIndex}");
            }
            _scriptedPlayer.FollowTutorial(activeMission.Item);
            return false;
        }, maxSeconds: 150);
        var duration = Clock.Now - startTime;
        Wait(0.5);
        StageReached("training-over");
        Click(UiText.MainMenu);
        AdvanceUntil("the menu", static () => FindLabel(UiText.Play) != null);
        return duration;
    }

    /// <summary>Fights for a while, and then leaves the battle.</summary>
    public void Fight(double seconds)
    {
        Click(UiText.Play);
        FightFromLobby(seconds);
        AdvanceUntil("the menu", static () =>
        {
            Thread.Sleep(100); // gives the game time to receive the list of other players, which usually arrives before the menu is ready
            return FindLabel(UiText.Play) != null;
        });
    }

    /// <summary>Fights a battle, from the lobby until the player leaves the results page.</summary>
    protected void FightFromLobby(double seconds)
    {
        AdvanceUntil("a battle", static () => GameManager.IsReady && GameManager.Instance!.IsGameStarted, maxSeconds: 120);
        StageReached("battle");
        for (var endTime = Clock.Now + seconds; Clock.Now < endTime && GameManager.IsReady; Wait(0.1)) _scriptedPlayer.Play();
        if (GameManager.IsReady && !GameManager.Instance!.IsGameOver) LeaveBattle();
        AdvanceUntil("the results", static () => FindLabel(UiText.MainMenu) != null);
        Wait(2);
        StageReached("results");
        Press(Key.Escape);
    }

    private void LeaveBattle()
    {
        Press(Key.Escape);
        AdvanceUntil("the battle menu or the results", static () => FindLabel(UiText.Resume) != null || FindLabel(UiText.MainMenu) != null);
        if (FindLabel(UiText.MainMenu) != null) return; // the battle has ended
        Click(UiText.Leave, isLast: true); // a player without a vehicle also sees a "Leave" label below the menu
        Click(UiText.Leave, isLast: true);
    }

    /// <summary>
    /// Waits for the news window, and closes it. The window appears after the first battle, once the game has received the list of other
    /// players in the menu.
    /// </summary>
    public void CloseNewsWindow()
    {
        AdvanceUntil("the news", static () => Scenes.Find("WindowNews") is { IsLive: true });
        Wait(0.5); // until the window has faded in
        StageReached("news");
        Press(Key.Escape);
        Wait(0.5);
    }

    /// <summary>
    /// Closes the news window if it is open. Without a server it only appears if the player was signed in before the server stopped.
    /// </summary>
    public void CloseNewsWindowIfOpen()
    {
        Wait(0.5); // until the window has faded in
        if (Scenes.Find("WindowNews") is { IsLive: true }) CloseNewsWindow();
    }

    public void ChangeName(string name)
    {
        Click(UiText.Account, "MenuButton");
        Click(UiText.Change);
        Wait(0.3);
        game.Type(name);
        Press(Key.Enter);
        AdvanceUntil("the new name", () => (FindLabel(name) ?? FindLabel(UiText.SaveMailPrompt.Format(name))) != null);
        StageReached("name");
        if (FindLabel(name) == null) Click(UiText.Back); // the player doesn't want to add an email address
        Press(Key.Escape);
    }

    public void SwitchToRussian()
    {
        Click(UiText.Options, "MenuButton");
        Click("Русский", isLast: true); // the first button with this text selects the voice
        AdvanceUntil("the Russian texts", static () => FindLabel("Настройки") != null);
        StageReached("russian");
        Press(Key.Escape);
        Wait(0.5);
    }

    public void Quit()
    {
        AdvanceUntil("the menu", static () => FindLabel(UiText.Play) != null);
        AdvanceUntil("the question whether to quit", () =>
        {
            Press(Key.Escape); // the first press may only close a news window
            return FindLabel(SystemMessages.Quit.Title) != null;
        });
        Press(Key.Enter);
        AdvanceUntil("the game to quit", static () => App.IsQuitting);
    }

    // ---- keyboard, mouse and visible texts ----

    public void Press(Key key)
    {
        game.Press(key);
        Wait(0.1);
        game.Release(key);
        Wait(0.1);
    }

    /// <param name="openingButton">The name of a button to press first, such as the one that opens the menu.</param>
    protected void Click(string text, string openingButton = "", bool isLast = false)
    {
        if (openingButton != "") game.Tap(openingButton);
        AdvanceUntil($"\"{text}\"", () => FindLabel(text) != null);
        Wait(0.4); // the button may still be moving
        var label = FindLabel(text, isLast)!;
        game.MovePointer(label.Node.Area.Centre);
        Wait(FrameSeconds);
        game.PressPointer();
        Wait(0.1);
        game.ReleasePointer();
        Wait(0.1);
    }

    /// <summary>Returns the first or last visible label with this text, or null if there is none.</summary>
    protected static Label? FindLabel(string text, bool isLast = false)
    {
        var labels = GetVisibleLabels().Where(label => label.Text == text);
        return isLast ? labels.LastOrDefault() : labels.FirstOrDefault();
    }

    private static IEnumerable<Label> GetVisibleLabels()
    {
        var labels = new List<Label>();
        foreach (var layer in Widgets.Current.Layers) layer.Node.GetBelow(labels);
        return labels.Where(static label => label.IsLive && IsOnScreen(label.Node.Area.Centre));
    }
    private static bool IsOnScreen(Vector2 position) =>
        position is { X: > 0, Y: > 0 } && position.X < Screen.Width && position.Y < Screen.Height;

    /// <param name="maxSeconds">The wait fails only after this many seconds of both real time and game time, because on a busy machine the
    /// game runs slower than the server.</param>
    protected void AdvanceUntil(string description, Func<bool> condition, double maxSeconds = 60)
    {
        var realTimeLimit = Environment.TickCount64 + maxSeconds * 1000;
        var gameTimeLimit = Clock.Now + maxSeconds;
        for (; !condition(); Wait(0.1))
        {
            if (Environment.TickCount64 <= realTimeLimit || Clock.Now <= gameTimeLimit) continue;
            var visibleTexts = string.Join(" | ", GetVisibleLabels().Select(static label => label.Text));
            throw new TimeoutException(
                $"Timed out after {maxSeconds} s while waiting for {description}. {Scenes.Name} says: {visibleTexts}");
        }
    }

    protected virtual void Wait(double seconds)
    {
        game.Advance(seconds, FrameSeconds);
        Thread.Sleep(1); // requests are answered by other threads
    }
}
