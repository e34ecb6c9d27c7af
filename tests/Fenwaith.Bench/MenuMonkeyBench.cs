using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Somebody clicks and types wildly in the menu for ten minutes. No error may come of it, and no place without a way out.</summary>
public sealed class MenuMonkeyBench : Bench
{
    private const int Minutes = 10;
    private const double Frame = 1 / 30.0;

    private static readonly Key[] _keys = [Key.Escape, Key.Escape, Key.Enter, Key.Tab, Key.Space, Key.Left, Key.Right, Key.Up, Key.Down, Key.W, Key.F];

    public override void Run(Report report)
    {
        var (chance, errors, quits, visits) = (new Random(1), new List<string>(), 0, new HashSet<string>());
        Log.Written += (text, _, kind) =>
        {
            if (kind is LogKind.Error or LogKind.Exception) errors.Add(text);
        };
        for (var frame = 0; frame < Minutes * 60 / Frame;)
        {
            using var game = GameHost.Start(new GameOptions { Content = [typeof(Land).Assembly, typeof(StillToCome).Assembly], Seed = quits });
            UserSettings.Instance.IsSelectVoiceLanguage = true;
            Scenes.Load(AppConstant.SceneMainMenu);
            game.Advance(1);
            for (; frame < Minutes * 60 / Frame && !App.IsQuitting; frame++)
            {
                visits.Add(Scenes.Name);
                if (Scenes.Name != AppConstant.SceneMainMenu && frame % 300 == 0) AppManager.LoadMenuScene(); // this is about the menu
                Play(game, chance);
                game.Advance(Frame, Frame);
            }
            quits++;
        }
        report.Add("errors", errors.Count, "lines");
        report.Add("times-quit", quits - 1, "times");
        report.Add("scenes-seen", visits.Count, "scenes");
        foreach (var error in errors.Distinct().Take(8)) Console.Error.WriteLine(error);
    }

    private static void Play(GameHost game, Random chance)
    {
        switch (chance.Next(6))
        {
            case 0 or 1: game.MovePointer(new(chance.Next(Screen.Width), chance.Next(Screen.Height))); break;
            case 2: game.PressPointer(); break;
            case 3: game.ReleasePointer(); break;
            case 4: game.Type(((char)chance.Next(32, 1100)).ToString()); break;
            default:
                var key = _keys[chance.Next(_keys.Length)];
                game.Press(key);
                game.Advance(Frame, Frame);
                game.Release(key);
                break;
        }
    }
}
