using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows a battle between bots from above, with lines for their paths, view directions and visible enemies, and with their decisions as
/// text. Space pauses the battle, and Enter plays one more second. Up and Down select a bot parameter, and Left and Right change it. G and
/// W give the bots different goals.
/// </summary>
public abstract class BotMindsScene<TLand> : VisualScene where TLand : MapDesign, new()
{
    private const int Pictures = 4, SecondsBetween = 30, SecondsWithGoal = 15;

    private readonly TLand _land = new();
    private readonly BotFight _fight = new();

    public override Node Build() => new(Name)
    {
        _fight.On(_land),
        new Node("Screen") { new ScreenLayer(), BotIntentionsMap.Build(_land), ParameterTable.Build() },
    };

    public override IEnumerator<Wait> Play()
    {
        _fight.Begin(_fight.Fight(_land, seed: 1));
        for (var i = 1; i <= Pictures; i++)
        {
            yield return Wait.Seconds(SecondsBetween);
            yield return Photograph($"{i * SecondsBetween}s");
        }
        ParameterTable.ForEachBot(ParameterTable.AssignEscort);
        yield return Wait.Seconds(SecondsWithGoal);
        yield return Photograph("wingmen");
        ParameterTable.ForEachBot(AIManager.AssignNewGoal);
        yield return Wait.Seconds(SecondsWithGoal);
        yield return Photograph("guards");
    }
}

public sealed class DesertMindsScene : BotMindsScene<Desert>;
public sealed class AztecsMindsScene : BotMindsScene<Aztecs>;
public sealed class ArcticMindsScene : BotMindsScene<Arctic>;
public sealed class VolcanoMindsScene : BotMindsScene<Volcano>;
public sealed class MiningMindsScene : BotMindsScene<Mining>;
