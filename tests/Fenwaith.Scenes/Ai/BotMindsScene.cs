using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows a battle between bots from above, with lines for their paths, view directions and visible enemies, and with their decisions as
/// text. Space pauses the battle, and Enter plays one more second. Up and Down select a bot parameter, and Left and Right change it. G and
/// W give the bots different goals.
/// </summary>
public abstract class BotMindsScene<TMap> : VisualScene where TMap : MapDesign, new()
{
    private const int ScreenshotCount = 4, ScreenshotIntervalSeconds = 30, GoalSeconds = 15;

    private readonly TMap _map = new();
    private readonly BotBattle _battle = new();

    public override Node Build() => new(Name)
    {
        _battle.BuildScene(_map),
        new Node("Screen") { new ScreenLayer(), BotIntentionsMap.Build(_map), ParameterTable.Build() },
    };

    public override IEnumerator<Wait> Play()
    {
        _battle.Begin(_battle.RunBattle(_map, seed: 1));
        for (var i = 1; i <= ScreenshotCount; i++)
        {
            yield return Wait.ForSeconds(ScreenshotIntervalSeconds);
            yield return TakeScreenshot($"{i * ScreenshotIntervalSeconds}s");
        }
        ParameterTable.ForEachBot(ParameterTable.AssignEscort);
        yield return Wait.ForSeconds(GoalSeconds);
        yield return TakeScreenshot("wingmen");
        ParameterTable.ForEachBot(AIManager.AssignNewGoal);
        yield return Wait.ForSeconds(GoalSeconds);
        yield return TakeScreenshot("guards");
    }
}

public sealed class DesertMindsScene : BotMindsScene<Desert>;
public sealed class AztecsMindsScene : BotMindsScene<Aztecs>;
public sealed class ArcticMindsScene : BotMindsScene<Arctic>;
public sealed class VolcanoMindsScene : BotMindsScene<Volcano>;
public sealed class MiningMindsScene : BotMindsScene<Mining>;
