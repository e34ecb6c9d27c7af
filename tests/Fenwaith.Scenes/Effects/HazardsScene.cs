using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>One vehicle drives over a mine, and another one stands in lava.</summary>
public sealed class HazardsScene : SkirmishScene
{
    public override IEnumerator<Wait> Play()
    {
        yield return Wait.ForFrames(1);
        var lavaMesh = new MeshBuilder().UseGlow(0xFF8A2B, 0.9f);
        var lavaPosition = GetGroundPosition(9, 4);
        lavaMesh.AddLathe(lavaPosition - new Vector3(0, 0.6f, 0), Vector3.UnitY, 11, new Ring(0, 6), new(0.75f, 6));
        Scenes.Root.Add(new Node("Lava") { lavaMesh.ToModel() });
        Scenes.Root.Add(Hazards.BuildLavaVolume(lavaPosition, new(10, 2, 10)));
        var mine = Library.Find<Template>("PROPS/Mine")!.Instantiate(GetGroundPosition(-7, 0), Quaternion.Identity).Get<MineController>()!;
        Scenes.Root.Add(new Node("Mines") { new MineList { Mines = [mine] } });
        PlaceCamera(GetGroundPosition(0, -26) + new Vector3(0, 7, 0), GetGroundPosition(0, 2) + new Vector3(0, 1, 0));
        yield return Wait.ForSeconds(1.1);
        yield return TakeScreenshot("1-waiting");

        var ownVehicle = AddVehicle(Tanks.Mosquito, -7, 1, 200, isMine: true);
        var otherVehicle = AddVehicle(Tanks.Reaper, 9, 4, 160, isMine: false);
        ownVehicle.MaxHP = otherVehicle.MaxHP = 1000;
        yield return Wait.ForSeconds(0.1);
        StartBattle(ownVehicle, otherVehicle);
        yield return Wait.ForSeconds(1.05);
        yield return TakeScreenshot("2-burst");
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("3-after");
        Log.Info($"The mine has left {ownVehicle.CurrentHP} of 1000 hit points.");
    }
}
