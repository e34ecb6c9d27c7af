using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A vehicle drives through hay, planks, boxes, barrels, sandbags and a fence.</summary>
public sealed class BreakablePropsScene : SkirmishScene
{
    private const float Spacing = 6;

    public override IEnumerator<Wait> Play()
    {
        Func<Node>[] createProps =
        [
            Breakables.BuildHaystack,
            Breakables.BuildPlanks,
            Breakables.BuildBox,
            Breakables.BuildBarrel,
            Breakables.BuildSandbags,
            FallingProps.BuildFence,
        ];
        for (var i = 0; i < createProps.Length; i++)
        {
            var prop = createProps[i]();
            prop.Position = GetGroundPosition(0, i * Spacing);
            Scenes.Root.Add(prop);
        }
        PlaceCamera(GetGroundPosition(-24, 4) + new Vector3(0, 9, 0), GetGroundPosition(0, 14) + new Vector3(0, 1, 0));
        var driver = ScriptedDriver.CreateVehicle(Tanks.Trident, GetGroundPosition(0, -12), isTeamA: true);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("1-whole");
        StartBattle(driver.Vehicle);
        driver.Throttle = 1;
        for (var screenshotNumber = 2; screenshotNumber < 9; screenshotNumber++)
        {
            yield return Wait.ForSeconds(0.7);
            yield return TakeScreenshot($"{screenshotNumber}-driven");
        }
    }
}
