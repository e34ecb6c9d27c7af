using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Lets bots fight a battle, and shows a map that glows where successful shots were fired.</summary>
public abstract class FightsScene<TMap> : VisualScene where TMap : MapDesign, new()
{
    private const int BattleSeconds = 120, UpdateCount = 8;

    private readonly TMap _map = new();
    private readonly BotBattle _battle = new();
    private readonly Node _screen = new("Screen") { new ScreenLayer() };

    public override Node Build() => new(Name) { _battle.BuildScene(_map), _screen };

    public override IEnumerator<Wait> Play()
    {
        _battle.Begin(_battle.RunBattle(_map, seed: 1));
        for (var i = 0; i < UpdateCount; i++)
        {
            yield return Wait.ForSeconds(BattleSeconds / UpdateCount);
            _screen.Find("Map")?.Destroy();
            _screen.Add(HeatMap.BuildMap(_map, _battle.ShotPositions));
        }
        yield return TakeScreenshot("shots");
    }
}

public sealed class DesertFightsScene : FightsScene<Desert>;
public sealed class AztecsFightsScene : FightsScene<Aztecs>;
public sealed class ArcticFightsScene : FightsScene<Arctic>;
public sealed class VolcanoFightsScene : FightsScene<Volcano>;
public sealed class MiningFightsScene : FightsScene<Mining>;
