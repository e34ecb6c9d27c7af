using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A vehicle drives through hay, planks, boxes, barrels, sandbags and a fence.</summary>
public sealed class BreakablePropsScene : SkirmishScene
{
    private const float Spacing = 6;

    public override IEnumerator<Wait> Play()
    {
        Func<Node>[] things =
        [
            Breakables.Haystack,
            Breakables.Planks,
            Breakables.Box,
            Breakables.Barrel,
            Breakables.Sandbags,
            FallingProps.Fence,
        ];
        for (var i = 0; i < things.Length; i++)
        {
            var thing = things[i]();
            thing.Position = Place(0, i * Spacing);
            Scenes.Root.Add(thing);
        }
        Look(Place(-24, 4) + new Vector3(0, 9, 0), Place(0, 14) + new Vector3(0, 1, 0));
        var driver = ScriptedDriver.Make(Tanks.Trident, Place(0, -12), isTeamA: true);
        yield return Wait.Seconds(0.5);
        yield return Photograph("1-whole");
        Begin(driver.Vehicle);
        driver.Accel = 1;
        for (var photo = 2; photo < 9; photo++)
        {
            yield return Wait.Seconds(0.7);
            yield return Photograph($"{photo}-driven");
        }
    }
}
