using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>One vehicle drives over a mine, and another one stands in lava.</summary>
public sealed class HazardsScene : SkirmishScene
{
    public override IEnumerator<Wait> Play()
    {
        yield return Wait.Frames(1);
        var lava = new MeshBuilder().UseGlow(0xFF8A2B, 0.9f);
        var place = Place(9, 4);
        lava.Lathe(place - new Vector3(0, 0.6f, 0), Vector3.UnitY, 11, new Vector2(0, 6), new(0.75f, 6));
        Scenes.Root.Add(new Node("Lava") { lava.Shown() });
        Scenes.Root.Add(Hazards.Magma(place, new(10, 2, 10)));
        var mine = Library.Find<Template>("PROPS/Mine")!.Instantiate(Place(-7, 0), Quaternion.Identity).Get<MineController>()!;
        Scenes.Root.Add(new Node("Mines") { new MineList { Mines = [mine] } });
        Look(Place(0, -26) + new Vector3(0, 7, 0), Place(0, 2) + new Vector3(0, 1, 0));
        yield return Wait.Seconds(1.1);
        yield return Photograph("1-waiting");

        var own = AddVehicle(Tanks.Mosquito, -7, 1, 200, isMine: true);
        var other = AddVehicle(Tanks.Reaper, 9, 4, 160, isMine: false);
        own.MaxHP = other.MaxHP = 1000;
        yield return Wait.Seconds(0.1);
        Begin(own, other);
        yield return Wait.Seconds(1.05);
        yield return Photograph("2-burst");
        yield return Wait.Seconds(0.4);
        yield return Photograph("3-after");
        Log.Info($"The mine has left {own.CurrentHP} of 1000 hit points.");
    }
}
