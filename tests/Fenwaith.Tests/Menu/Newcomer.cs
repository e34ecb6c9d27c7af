using System.Threading;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Simulates a new player, who reads the texts on the screen and uses only the keyboard and the mouse.</summary>
internal class Newcomer(GameHost game)
{
    private const double Frame = 1 / 30.0;
    private readonly ScriptedPlayer _driver = new(game);

    /// <summary>Called with the name of each stage that the player reaches, for example to take screenshots.</summary>
    public Action<string> StepReached { get; init; } = static _ => { };

    public void ChooseVoice(string words)
    {
        Until("the question about the voice", static () => Reads(Words.ChooseVoice) != null);
        Wait(0.5); // until the window has faded in
        StepReached("voice");
        Click(words);
        Until("the menu", static () => Reads(Words.Play) != null);
        Wait(0.5);
        StepReached("hangar");
    }

    /// <summary>Signs in on a device that only has the player's name and password, and downloads the profile.</summary>
    public void SignIn(string nick, string password)
    {
        Preferences.Set(ProfileKeys.AccountName, nick);
        Secrets.Set(ProfileKeys.Password, password);
        ChooseVoice("Deutsch, woman");
        Until("the profile", static () => BackEndManager.Instance is { IsBestBackupUploaded: true });
    }

    /// <returns>How many seconds the tutorial took.</returns>
    public double PlayTutorial()
    {
        Click(Words.Training, "MenuButton");
        Until("the tutorial", static () => TutorialManager.Instance != null && Scenes.Find("UITutorial") != null);
        Wait(1);
        var began = Clock.Now;
        var training = TutorialManager.Instance!;
        var step = -1;
        Until("the end of the tutorial", () =>
        {
            var active = training.missions.Index().FirstOrDefault(static row =>
                row.Item.stateMission == TutorialMissionState.Active);
            if (active.Item == null) return Reads(Words.TrainingIsOver) != null;
            if (active.Index != step)
            {
                step = active.Index;
                Wait(0.5); // a drone may be about to appear
                StepReached($"training-{step}");
            }
            _driver.FollowTutorial(active.Item);
            return false;
        }, atMost: 150);
        var seconds = Clock.Now - began;
        Wait(0.5);
        StepReached("training-over");
        Click(Words.MainMenu);
        Until("the menu", static () => Reads(Words.Play) != null);
        return seconds;
    }

    /// <summary>Fights for a while, and then leaves the battle.</summary>
    public void Fight(double seconds)
    {
        Click(Words.Play);
        FightFromLobby(seconds);
        Until("the menu", static () =>
        {
            Thread.Sleep(100); // in the real game, too, the other players are known before the menu is ready
            return Reads(Words.Play) != null;
        });
    }

    /// <summary>Starts in the lobby, and plays until the player leaves the results page.</summary>
    protected void FightFromLobby(double seconds)
    {
        Until("a battle", static () => GameManager.IsReady && GameManager.Instance!.IsGameStarted, atMost: 120);
        StepReached("battle");
        for (var end = Clock.Now + seconds; Clock.Now < end && GameManager.IsReady; Wait(0.1)) _driver.Play();
        if (GameManager.IsReady && !GameManager.Instance!.IsGameOver) Leave();
        Until("the results", static () => Reads(Words.MainMenu) != null);
        Wait(2);
        StepReached("results");
        Press(Key.Escape);
    }

    private void Leave()
    {
        Press(Key.Escape);
        Until("the battle menu or the results", static () => Reads(Words.Resume) != null || Reads(Words.MainMenu) != null);
        if (Reads(Words.MainMenu) != null) return; // the battle has ended
        Click(Words.Leave, last: true); // a player without a vehicle also sees this text below the menu
        Click(Words.Leave, last: true);
    }

    /// <summary>
    /// Waits for the news window, which appears after the first battle once the other players in the menu are known, and closes it.
    /// </summary>
    public void ReadNews()
    {
        Until("the news", static () => Scenes.Find("WindowNews") is { IsLive: true });
        Wait(0.5); // until the window has faded in
        StepReached("news");
        Press(Key.Escape);
        Wait(0.5);
    }

    public void ChangeName(string name)
    {
        Click(Words.Account, "MenuButton");
        Click(Words.Change);
        Wait(0.3);
        game.Type(name);
        Press(Key.Enter);
        Until("the new name", () => (Reads(name) ?? Reads(Words.MailNewLogin.With(name))) != null);
        StepReached("name");
        if (Reads(name) == null) Click(Words.Back); // the player doesn't want to add an email address
        Press(Key.Escape);
    }

    public void SwitchToRussian()
    {
        Click(Words.Options, "MenuButton");
        Click("Русский", last: true); // the first button with this text selects the voice
        Until("the Russian texts", static () => Reads("Настройки") != null);
        StepReached("russian");
        Press(Key.Escape);
        Wait(0.5);
    }

    public void Quit()
    {
        Until("the menu", static () => Reads(Words.Play) != null);
        Until("the question whether to quit", () =>
        {
            Press(Key.Escape); // the first press closes news that has just appeared
            return Reads(SystemMessages.Quit.Title) != null;
        });
        Press(Key.Enter);
        Until("the game to quit", static () => App.IsQuitting);
    }

    // ---- keyboard, mouse and visible texts ----

    public void Press(Key key)
    {
        game.Press(key);
        Wait(0.1);
        game.Release(key);
        Wait(0.1);
    }

    /// <param name="after">The name of a button to press first, such as the one that opens the menu.</param>
    protected void Click(string words, string after = "", bool last = false)
    {
        if (after != "") game.Tap(after);
        Until($"\"{words}\"", () => Reads(words) != null);
        Wait(0.4); // the button may still be moving
        var label = Reads(words, last)!;
        game.MovePointer(CentreOf(label.Node));
        Wait(Frame);
        game.PressPointer();
        Wait(0.1);
        game.ReleasePointer();
        Wait(0.1);
    }

    /// <summary>Returns the first or last visible label with this text, or null if there is none.</summary>
    protected static Label? Reads(string words, bool last = false)
    {
        var seen = GetVisibleLabels().Where(label => label.Text == words);
        return last ? seen.LastOrDefault() : seen.FirstOrDefault();
    }

    private static IEnumerable<Label> GetVisibleLabels()
    {
        var labels = new List<Label>();
        foreach (var layer in Widgets.Layers) layer.Node.GetBelow(labels);
        return labels.Where(static label => label.IsLive && IsOnScreen(CentreOf(label.Node)));
    }

    private static Vector2 CentreOf(Node node) => (node.Area.Corner(0) + node.Area.Corner(2)) / 2;
    private static bool IsOnScreen(Vector2 at) =>
        at is { X: > 0, Y: > 0 } && at.X < Screen.Width && at.Y < Screen.Height;

    /// <param name="atMost">The wait fails after this many seconds of both real time and game time: servers run in real time, and on a
    /// busy machine the game is slower.</param>
    protected void Until(string what, Func<bool> isSo, double atMost = 60)
    {
        var end = Environment.TickCount64 + atMost * 1000;
        var last = Clock.Now + atMost;
        for (; !isSo(); Wait(0.1))
        {
            if (Environment.TickCount64 <= end || Clock.Now <= last) continue;
            var texts = string.Join(" | ", GetVisibleLabels().Select(static label => label.Text));
            throw new TimeoutException(
                $"Timed out after {atMost} s while waiting for {what}. {Scenes.Name} says: {texts}");
        }
    }

    protected virtual void Wait(double seconds)
    {
        game.Advance(seconds, Frame);
        Thread.Sleep(1); // requests are answered by other threads
    }
}
