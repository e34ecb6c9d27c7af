using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A vehicle drives through boxes, barrels, sandbags and a fence.</summary>
public sealed class LitterScene : SkirmishScene
{
    public override IEnumerator<Wait> Play()
    {
        yield return Wait.Seconds(1);
        List<BurstingProp> things = [];
        Scenes.Root.GetBelow(things);
        Log.Info($"{things.Count} things stand in the desert.");
        Look(Place(-14, -52) + new Vector3(0, 6, 0), Place(3, -33) + new Vector3(0, 1, 0));
        yield return Photograph("1-whole");
        var driver = BotStandIn.Make(Tanks.Trident, Place(-3, -58), isTeamA: true);
        yield return Wait.Seconds(0.1);
        Begin(driver.Vehicle);
        driver.Accel = 1;
        Look(Place(-16, -82) + new Vector3(0, 7, 0), Place(-3, -70) + new Vector3(0, 1, 0));
        driver.Node.Position = Place(-4, -92);
        for (var photo = 2; photo < 7; photo++)
        {
            yield return Wait.Seconds(0.7);
            yield return Photograph($"{photo}-driven");
        }
    }
}
