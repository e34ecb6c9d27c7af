using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Lets bots fight a battle, and shows a map that glows where successful shots were fired.</summary>
public abstract class FightsScene<TLand> : VisualScene where TLand : MapDesign, new()
{
    private const int Seconds = 120, Steps = 8;

    private readonly TLand _land = new();
    private readonly BotFight _fight = new();
    private readonly Node _screen = new("Screen") { new ScreenLayer() };

    public override Node Build() => new(Name) { _fight.On(_land), _screen };

    public override IEnumerator<Wait> Play()
    {
        _fight.Begin(_fight.Fight(_land, seed: 1));
        for (var i = 0; i < Steps; i++)
        {
            yield return Wait.Seconds(Seconds / Steps);
            _screen.Find("Map")?.Destroy();
            _screen.Add(HeatMap.Show(_land, _fight.Shots));
        }
        yield return Photograph("shots");
    }
}

public sealed class DesertFightsScene : FightsScene<Desert>;
public sealed class AztecsFightsScene : FightsScene<Aztecs>;
public sealed class ArcticFightsScene : FightsScene<Arctic>;
public sealed class VolcanoFightsScene : FightsScene<Volcano>;
public sealed class MiningFightsScene : FightsScene<Mining>;
