using System.Threading;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Somebody who has never seen the game. He reads what stands on the screen, and has nothing but keys and mouse.</summary>
internal class Newcomer(GameHost game)
{
    private const double Frame = 1 / 30.0;
    private readonly ScriptedPlayer _driver = new(game);

    /// <summary>What he sees at each step, for somebody who takes pictures.</summary>
    public Action<string> Notices { get; init; } = static _ => { };

    public void ChooseVoice(string words)
    {
        Until("the question for a voice", static () => Reads(Words.WhoSpeaks) != null);
        Wait(0.5); // it comes softly
        Notices("voice");
        Click(words);
        Until("the menu", static () => Reads(Words.Play) != null);
        Wait(0.5);
        Notices("hangar");
    }

    /// <summary>On a machine that knows his login but nothing else of him.</summary>
    public void SignIn(string nick, string password)
    {
        Preferences.Set(ProfileKeys.AccountName, nick);
        Secrets.Set(ProfileKeys.Password, password);
        ChooseVoice("Deutsch, woman");
        Until("the profile", static () => BackEndManager.Instance is { IsBestBackupUploaded: true });
    }

    /// <returns>Seconds that it took.</returns>
    public double TakeTraining()
    {
        Click(Words.Training, "MenuButton");
        Until("the training", static () => TutorialManager.Instance != null && Scenes.Find("UITutorial") != null);
        Wait(1);
        var began = Clock.Now;
        var training = TutorialManager.Instance!;
        var step = -1;
        Until("the end of the training", () =>
        {
            var active = training.missions.Index().FirstOrDefault(static row => row.Item.stateMission == TutorialMissionState.Active);
            if (active.Item == null) return Reads(Words.TrainingIsOver) != null;
            if (active.Index != step)
            {
                step = active.Index;
                Wait(0.5); // a drone may have to come
                Notices($"training-{step}");
            }
            _driver.Obey(active.Item);
            return false;
        }, atMost: 150);
        var seconds = Clock.Now - began;
        Wait(0.5);
        Notices("training-over");
        Click(Words.MainMenu);
        Until("the menu", static () => Reads(Words.Play) != null);
        return seconds;
    }

    /// <summary>Fights for a while, then leaves.</summary>
    public void Fight(double seconds)
    {
        Click(Words.Play);
        FightOn(seconds);
        Until("the menu", static () =>
        {
            Thread.Sleep(100); // as in a real game, the others in the menu are found before it stands
            return Reads(Words.Play) != null;
        });
    }

    /// <summary>From the lobby until he leaves the results.</summary>
    protected void FightOn(double seconds)
    {
        Until("a battle", static () => GameManager.IsReady && GameManager.Instance!.IsGameStarted, atMost: 120);
        Notices("battle");
        for (var end = Clock.Now + seconds; Clock.Now < end && GameManager.IsReady; Wait(0.1)) _driver.Play();
        if (GameManager.IsReady && !GameManager.Instance!.IsGameOver) Leave();
        Until("the results", static () => Reads(Words.MainMenu) != null);
        Wait(2);
        Notices("results");
        Press(Key.Escape);
    }

    private void Leave()
    {
        Press(Key.Escape);
        Until("the way out", static () => Reads(Words.Resume) != null || Reads(Words.MainMenu) != null);
        if (Reads(Words.MainMenu) != null) return; // the battle has ended
        Click(Words.Leave, last: true); // who has lost his vehicle reads it below the menu too
        Click(Words.Leave, last: true);
    }

    /// <summary>They come after the first battle, once the others in the menu are there.</summary>
    public void ReadNews()
    {
        Until("the news", static () => Scenes.Find("WindowNews") is { IsLive: true });
        Wait(0.5); // they come softly
        Notices("news");
        Press(Key.Escape);
        Wait(0.5);
    }

    public void TakeName(string name)
    {
        Click(Words.Account, "MenuButton");
        Click(Words.Change);
        Wait(0.3);
        game.Type(name);
        Press(Key.Enter);
        Until("the new name", () => (Reads(name) ?? Reads(Words.MailNewLogin.With(name))) != null);
        Notices("name");
        if (Reads(name) == null) Click(Words.Back); // he wants no letter
        Press(Key.Escape);
    }

    public void ReadRussian()
    {
        Click(Words.Options, "MenuButton");
        Click("Русский", last: true); // the first one is a voice
        Until("Russian", static () => Reads("Настройки") != null);
        Notices("russian");
        Press(Key.Escape);
        Wait(0.5);
    }

    public void Quit()
    {
        Until("the menu", static () => Reads(Words.Play) != null);
        Until("the last question", () =>
        {
            Press(Key.Escape); // the first one closes news that have just come
            return Reads(SystemMessages.Quit.Title) != null;
        });
        Press(Key.Enter);
        Until("the end", static () => App.IsQuitting);
    }

    // ---- hands and eyes ----

    public void Press(Key key)
    {
        game.Press(key);
        Wait(0.1);
        game.Release(key);
        Wait(0.1);
    }

    /// <param name="after">What to click first, for words that are not there yet.</param>
    protected void Click(string words, string after = "", bool last = false)
    {
        if (after != "") game.Tap(after);
        Until($"\"{words}\"", () => Reads(words) != null);
        Wait(0.4); // it may slide
        var label = Reads(words, last)!;
        game.MovePointer(Middle(label.Node));
        Wait(Frame);
        game.PressPointer();
        Wait(0.1);
        game.ReleasePointer();
        Wait(0.1);
    }

    /// <summary>The label with those words, if it is in view.</summary>
    protected static Label? Reads(string words, bool last = false)
    {
        var seen = Seen().Where(label => label.Text == words);
        return last ? seen.LastOrDefault() : seen.FirstOrDefault();
    }

    private static IEnumerable<Label> Seen()
    {
        var labels = new List<Label>();
        foreach (var layer in Widgets.Layers) layer.Node.GetBelow(labels);
        return labels.Where(static label => label.IsLive && IsOnScreen(Middle(label.Node)));
    }

    private static Vector2 Middle(Node node) => (node.Area.Corner(0) + node.Area.Corner(2)) / 2;
    private static bool IsOnScreen(Vector2 at) => at is { X: > 0, Y: > 0 } && at.X < Screen.Width && at.Y < Screen.Height;

    /// <param name="atMost">
    /// Both real seconds and the game's own: servers keep their own time, and on a busy machine the game falls behind it.
    /// </param>
    protected void Until(string what, Func<bool> isSo, double atMost = 60)
    {
        var end = Environment.TickCount64 + atMost * 1000;
        var last = Clock.Now + atMost;
        for (; !isSo(); Wait(0.1))
        {
            if (Environment.TickCount64 <= end || Clock.Now <= last) continue;
            var texts = string.Join(" | ", Seen().Select(static label => label.Text));
            throw new TimeoutException($"{what} has not come in {atMost} s. {Scenes.Name} says: {texts}");
        }
    }

    protected virtual void Wait(double seconds)
    {
        game.Advance(seconds, Frame);
        Thread.Sleep(1); // requests are answered on other threads
    }
}
