using System.IO;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Clicks and types at random in the menu for ten minutes. This must not cause errors, and Escape must lead back to the hangar from every
/// page.
/// </summary>
public abstract class MonkeyBench : Bench
{
    protected const double FrameDuration = 1 / 30.0;

    private const int FramesPerExitCheck = 30 * 30, MaxEscapePresses = 8;

    private static readonly double _frameCount = GetSetting("MINUTES", 10) * 60 / FrameDuration;

    private static readonly Key[] _keys =
        [Key.Escape, Key.Escape, Key.Enter, Key.Tab, Key.Space, Key.Left, Key.Right, Key.Up, Key.Down, Key.W, Key.F];

    protected virtual int Seed => GetSetting("SEED", 1);

    /// <summary>The part of the profile that must be unchanged after a restart.</summary>
    private static string ProfileSummary
    {
        get
        {
            var settings = UserSettings.Instance;
            return string.Join(' ', settings.PlayerName, settings.Language, settings.Translation, settings.SelectedTankId,
                settings.Coins, settings.Golds, settings.Options.CameraRotationSpeed);
        }
    }

    public override void Run(Report report)
    {
        var random = new Random(Seed);
        var errors = new List<string>();
        var restartCount = 0;
        var deadEndCount = 0;
        var visitedScenes = new HashSet<string>();
        var lastProfile = "";
        var folder = Directory.CreateTempSubdirectory("monkey").FullName; // keeps the player's data when the game restarts
        for (var frame = 0; frame < _frameCount;)
        {
            using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content, Seed = restartCount, DataFolder = folder });
            Log.LineWritten += (text, _, kind) => // the handler is removed when the game ends
            {
                if (kind is LogKind.Error or LogKind.Exception) errors.Add(text);
            };
            App.LinkOpener = static _ => { };
            if (lastProfile != "" && lastProfile != ProfileSummary) errors.Add($"The profile was {lastProfile} and is {ProfileSummary}.");
            UserSettings.Instance.IsSelectVoiceLanguage = true;
            Scenes.Load(AppConstant.SceneMainMenu);
            game.Advance(1);
            OnMenuOpened();
            for (; frame < _frameCount && !App.IsQuitting; frame++)
            {
                visitedScenes.Add(Scenes.Name);
                // Returns to the menu, because this benchmark tests nothing else.
                if (Scenes.Name != AppConstant.SceneMainMenu && frame % 300 == 0) GameScenes.LoadMenu();
                BeforeFrame(frame, random);
                if (frame % FramesPerExitCheck == 0 && Scenes.Name == AppConstant.SceneMainMenu && !CanReturnToHangar(game)) deadEndCount++;
                if (App.IsQuitting) break;
                DoRandomAction(game, random);
                game.Advance(FrameDuration, FrameDuration);
            }
            lastProfile = ProfileSummary;
            restartCount++;
        }
        Directory.Delete(folder, recursive: true);
        report.Add("errors", errors.Count, "lines");
        report.Add("dead-ends", deadEndCount, "times");
        report.Add("times-quit", restartCount - 1, "times");
        report.Add("scenes-seen", visitedScenes.Count, "scenes");
        foreach (var error in errors.Distinct().Take(8)) Console.Error.WriteLine(error);
    }

    /// <summary>Called each time the game has started and opened its menu.</summary>
    protected virtual void OnMenuOpened() { }

    /// <summary>Called before each frame.</summary>
    protected virtual void BeforeFrame(int frame, Random random) { }

    private static void DoRandomAction(GameHost game, Random random)
    {
        switch (random.Next(6))
        {
            case 0: game.MovePointer(new(random.Next(Screen.Width), random.Next(Screen.Height))); break;
            case 1: ClickButton(game, random); break;
            case 2: game.PressPointer(); break;
            case 3: game.ReleasePointer(); break;
            case 4: game.Type(((char)random.Next(32, 1100)).ToString()); break;
            default: PressKey(game, _keys[random.Next(_keys.Length)]); break;
        }
    }

    /// <summary>Clicks at the position of a random button. If something covers the button, the click hits that instead.</summary>
    private static void ClickButton(GameHost game, Random random)
    {
        var buttons = new List<Button>();
        Scenes.Root.GetBelow(buttons);
        buttons.RemoveAll(static button => !button.IsLive);
        if (buttons.Count == 0) return;
        var area = buttons[random.Next(buttons.Count)].Node.Area;
        game.MovePointer(area.Centre);
        game.PressPointer();
        game.Advance(FrameDuration, FrameDuration);
        game.ReleasePointer();
    }

    private static void PressKey(GameHost game, Key key)
    {
        game.Press(key);
        game.Advance(FrameDuration, FrameDuration);
        game.Release(key);
    }

    /// <summary>
    /// Whether pressing Escape repeatedly closes all pages and leads back to the hangar. Also true if the game is quitting.
    /// </summary>
    private static bool CanReturnToHangar(GameHost game)
    {
        game.ReleasePointer();
        for (var pressCount = 0; pressCount < MaxEscapePresses; pressCount++)
        {
            if (App.IsQuitting || IsInHangar()) return true;
            PressKey(game, Key.Escape);
            game.Advance(1, FrameDuration);
        }
        return App.IsQuitting || IsInHangar();
    }

    internal static bool IsInHangar() => MenuManager.Instance is { IsHangarUncovered: true };
}
