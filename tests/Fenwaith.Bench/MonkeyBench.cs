using System.IO;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Clicks and types at random in the menu for ten minutes. This must not cause errors, and Escape must lead back to the hangar from every
/// page.
/// </summary>
public abstract class MonkeyBench : Bench
{
    protected const double Frame = 1 / 30.0;

    private const int FramesPerExitCheck = 30 * 30, MostStepsOut = 8;

    private static readonly double _frames = Setting("MINUTES", 10) * 60 / Frame;

    private static readonly Key[] _keys =
        [Key.Escape, Key.Escape, Key.Enter, Key.Tab, Key.Space, Key.Left, Key.Right, Key.Up, Key.Down, Key.W, Key.F];

    protected virtual int Seed => Setting("SEED", 1);

    /// <summary>The part of the profile that must be unchanged after a restart.</summary>
    private static string Profile
    {
        get
        {
            var settings = UserSettings.Instance;
            return string.Join(' ', settings.PlayerName, settings.Language, settings.Translation, settings.SelectedTankId,
                settings.Coins, settings.Golds, settings.CameraRotationSpeed);
        }
    }

    public override void Run(Report report)
    {
        var chance = new Random(Seed);
        var errors = new List<string>();
        var quits = 0;
        var deadEnds = 0;
        var visits = new HashSet<string>();
        var profile = "";
        var folder = Directory.CreateTempSubdirectory("monkey").FullName; // keeps the player's data when the game restarts
        for (var frame = 0; frame < _frames;)
        {
            using var game = GameHost.Start(new() { Content = WholeGame.Content, Seed = quits, DataFolder = folder });
            Log.LineWritten += (text, _, kind) => // the handler is removed when the game ends
            {
                if (kind is LogKind.Error or LogKind.Exception) errors.Add(text);
            };
            App.Browser = static _ => { };
            if (profile != "" && profile != Profile) errors.Add($"The profile was {profile} and is {Profile}.");
            UserSettings.Instance.IsSelectVoiceLanguage = true;
            Scenes.Load(AppConstant.SceneMainMenu);
            game.Advance(1);
            OnMenuOpened();
            for (; frame < _frames && !App.IsQuitting; frame++)
            {
                visits.Add(Scenes.Name);
                if (Scenes.Name != AppConstant.SceneMainMenu && frame % 300 == 0) AppManager.LoadMenuScene(); // only the menu is tested
                BeforeFrame(frame, chance);
                if (frame % FramesPerExitCheck == 0 && Scenes.Name == AppConstant.SceneMainMenu && !CanReturnToHangar(game)) deadEnds++;
                if (App.IsQuitting) break;
                Play(game, chance);
                game.Advance(Frame, Frame);
            }
            profile = Profile;
            quits++;
        }
        Directory.Delete(folder, recursive: true);
        report.Add("errors", errors.Count, "lines");
        report.Add("dead-ends", deadEnds, "times");
        report.Add("times-quit", quits - 1, "times");
        report.Add("scenes-seen", visits.Count, "scenes");
        foreach (var error in errors.Distinct().Take(8)) Console.Error.WriteLine(error);
    }

    /// <summary>Called each time the game has started and opened its menu.</summary>
    protected virtual void OnMenuOpened() { }

    /// <summary>Called before each frame.</summary>
    protected virtual void BeforeFrame(int frame, Random chance) { }

    private static void Play(GameHost game, Random chance)
    {
        switch (chance.Next(6))
        {
            case 0: game.MovePointer(new(chance.Next(Screen.Width), chance.Next(Screen.Height))); break;
            case 1: ClickButton(game, chance); break;
            case 2: game.PressPointer(); break;
            case 3: game.ReleasePointer(); break;
            case 4: game.Type(((char)chance.Next(32, 1100)).ToString()); break;
            default: Press(game, _keys[chance.Next(_keys.Length)]); break;
        }
    }

    /// <summary>Clicks at the position of a random button. If something covers the button, the click hits that instead.</summary>
    private static void ClickButton(GameHost game, Random chance)
    {
        var buttons = new List<Button>();
        Scenes.Root.GetBelow(buttons);
        buttons.RemoveAll(static button => !button.IsLive);
        if (buttons.Count == 0) return;
        var area = buttons[chance.Next(buttons.Count)].Node.Area;
        game.MovePointer((area.Corner(0) + area.Corner(2)) / 2);
        game.PressPointer();
        game.Advance(Frame, Frame);
        game.ReleasePointer();
    }

    private static void Press(GameHost game, Key key)
    {
        game.Press(key);
        game.Advance(Frame, Frame);
        game.Release(key);
    }

    /// <summary>
    /// Whether pressing Escape repeatedly closes all pages and leads back to the hangar. Also true if the game is quitting.
    /// </summary>
    private static bool CanReturnToHangar(GameHost game)
    {
        game.ReleasePointer();
        for (var step = 0; step < MostStepsOut; step++)
        {
            if (App.IsQuitting || IsInHangar()) return true;
            Press(game, Key.Escape);
            game.Advance(1, Frame);
        }
        return App.IsQuitting || IsInHangar();
    }

    internal static bool IsInHangar() => MenuManager.Instance is { IsHangarUncovered: true };
}
