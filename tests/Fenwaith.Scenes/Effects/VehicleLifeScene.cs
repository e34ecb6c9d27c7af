using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows what happens to a vehicle until it is a wreck: its shield, hits and a fire.</summary>
public sealed class VehicleLifeScene : SkirmishScene
{
    public override IEnumerator<Wait> Play()
    {
        yield return Wait.ForFrames(1);
        var ownVehicle = AddVehicle(Tanks.Trident, -30, -60, 0, isMine: true);
        var enemy = AddVehicle(Tanks.Bertha, 0, 0, 210, isMine: false);
        var enemyCentre = GetGroundPosition(0, 0) + new Vector3(0, 1.1f, 0);
        PlaceCamera(GetGroundPosition(-6, -10) + new Vector3(0, 4, 0), enemyCentre + Vector3.UnitY);
        yield return Wait.ForSeconds(0.1);
        StartBattle(ownVehicle, enemy);
        enemy.MaxHP = 1000;
        enemy.Stats.RicochetChance = 0;
        enemy.Stats.Armour = 0;
        enemy.EnergyShield.RaisedSeconds = 4;
        enemy.EnergyShield.ReloadSeconds = 0;
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("1-whole");

        var muzzle = new Node("Muzzle", position: GetGroundPosition(-14, -20) + new Vector3(0, 3, 0));
        enemy.EnergyShield.Raise();
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("2-shield-comes");
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("3-shield");
        FireShell(ownVehicle, muzzle, enemyCentre);
        yield return Wait.ForSeconds(0.16);
        yield return TakeScreenshot("4-shield-struck");
        yield return Wait.ForSeconds(3);

        FireShell(ownVehicle, muzzle, enemyCentre);
        yield return Wait.ForSeconds(0.14);
        yield return TakeScreenshot("5-hit");
        enemy.CurrentHP = 250;
        yield return Wait.ForSeconds(2);
        yield return TakeScreenshot("6-critical");
        enemy.EngineFire.Start();
        yield return Wait.ForSeconds(2.5);
        yield return TakeScreenshot("7-burning");
        enemy.Stats.IsFireResistant = true;
        enemy.EngineFire.OnEndReported();
        yield return Wait.ForSeconds(0.45);
        yield return TakeScreenshot("7-put-out");
        enemy.CurrentHP = 20;
        FireShell(ownVehicle, muzzle, enemyCentre);
        yield return Wait.ForSeconds(0.25);
        yield return TakeScreenshot("8-end");
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("9-end");
        yield return Wait.ForSeconds(4);
        yield return TakeScreenshot("wreck");
    }
}
