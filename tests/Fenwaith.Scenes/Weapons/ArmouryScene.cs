using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The cannons of all models on one mount, a column for each nation, from tier 1 down.</summary>
public sealed class ArmouryScene : VisualScene
{
    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 30 } };

    public override Node Build()
    {
        Atmosphere.Now = new Atmosphere { FogReach = 4000, Horizon = 0xB9C4D2, Middle = 0xB9C4D2, Zenith = 0xA9B6C8, SunGlow = Color.Black };
        var room = new Node("Room") { _camera };
        foreach (var nation in new[] { 1, 2, 3 })
        {
            var cannons = Weapons.All.Where(weapon => !weapon.IsRocket && !weapon.IsAceTank && weapon != Weapons.Test_Weapon && (int)WeaponParameters.ResolveNation(weapon.GetWeaponID() / 100) == nation).OrderBy(static weapon => weapon.Tier).ToArray();
            for (var i = 0; i < cannons.Length; i++)
            {
                var cannon = Library.Find<Template>(cannons[i].TemplatePath)!.Make(room);
                (cannon.LocalPosition, cannon.LocalAngles) = (new(3.6f * nation - 6, -0.72f * i - (cannons[i].Tier == 10 ? 0.3f : 0), 0), new(0, 235, 0));
            }
        }
        return room;
    }

    public override IEnumerator<Wait> Play()
    {
        _camera.Place(new(0, 0.3f, -16.5f), Turns.FromAngles(new(13, 0, 0)));
        yield return Photograph("cannons");
    }
}
