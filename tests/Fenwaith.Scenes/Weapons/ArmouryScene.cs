/*
 * Hangs up every normal cannon in three columns, one per nation, and takes a single picture of
 * them. Build filters the weapons, sorts each column by tier and places the cannons from top to
 * bottom. The camera node is a field because Build adds it to the room and Play moves it.
 */
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the cannons of all models, with a column for each nation, sorted by tier.</summary>
public sealed class ArmouryScene : VisualScene
{
    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 30 } };

    public override Node Build()
    {
        Atmosphere.Current = SceneHelpers.PlainLight;
        var root = new Node("Room") { _camera };
        foreach (var nation in new[] { 1, 2, 3 })
        {
            var cannons = Weapons.All.Where(IsNormalCannon).Where(weapon => GetNation(weapon) == nation);
            // The columns stand at x -2.4, 1.2 and 4.8 for nations 1, 2 and 3.
            var position = new Vector3(3.6f * nation - 6, 0, 0);
            foreach (var weapon in cannons.OrderBy(static weapon => weapon.Tier))
            {
                var cannon = Library.Find<Template>(weapon.TemplatePath)!.Instantiate(root);
                // Drops a tier 10 cannon by a further 0.3 m without moving the column's running
                // position.
                cannon.LocalPosition = position - new Vector3(0, weapon.Tier == 10 ? 0.3f : 0, 0);
                cannon.LocalAngles = new(0, 235, 0);
                position.Y -= 0.72f;
            }
        }
        return root;

        static bool IsNormalCannon(WeaponParameters weapon) => !weapon.IsRocket && !weapon.IsAceTank && weapon != Weapons.Test_Weapon;
        static int GetNation(WeaponParameters weapon) => (int)WeaponParameters.ResolveNation(weapon.GetWeaponID() / 100);
    }

    public override IEnumerator<Wait> Play()
    {
        _camera.Place(new(0, 0.3f, -16.5f), Rotations.FromAngles(new(13, 0, 0)));
        yield return TakeScreenshot("cannons");
    }
}
