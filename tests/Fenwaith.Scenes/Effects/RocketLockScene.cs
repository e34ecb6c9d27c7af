using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The player aims at an enemy until the rockets lock on, and fires a salvo.</summary>
public sealed class RocketLockScene : SkirmishScene
{
    public override Node Build()
    {
        var scene = base.Build();
        scene.Add(BattleScreen.Build(new Desert().MinimapImage));
        return scene;
    }

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.ForFrames(1);
        var ownVehicle = AddVehicle(Tanks.Trident, 0, -30, 0, isMine: true);
        var enemy = AddVehicle(Tanks.Bertha, 5, 12, 215, isMine: false);
        PlaceCamera(ownVehicle.Node.Position + new Vector3(2, 5.5f, -13), enemy.Node.Position + Vector3.UnitY);
        yield return Wait.ForSeconds(0.1);
        var rocketId = Weapons.All.First(static weapon => weapon.IsRocket).GetWeaponID();
        ownVehicle.AddWeapons(UserSettings.Instance.OwnedWeapons.GetSettings(rocketId));
        StartBattle(ownVehicle, enemy);
        enemy.MaxHP = 5000;
        enemy.Stats.RicochetChance = 0;
        GameGuiManager.Instance?.SetVehicle(ownVehicle);
        yield return Wait.ForSeconds(1.2);
        yield return TakeScreenshot("1-locking");
        yield return Wait.ForSeconds(2.6);
        yield return TakeScreenshot("2-locked");
        ownVehicle.Weapons.Fire(WeaponType.rocket);
        yield return Wait.ForSeconds(0.25);
        yield return TakeScreenshot("3-salvo");
        yield return Wait.ForSeconds(0.6);
        yield return TakeScreenshot("4-salvo");
        ownVehicle.Weapons.StopFire(WeaponType.rocket);
        for (var frame = 0; enemy.CurrentHP == enemy.MaxHP && frame < 600; frame++) yield return Wait.ForFrames(1);
        yield return Wait.ForSeconds(0.1);
        yield return TakeScreenshot("5-hit");
    }
}
