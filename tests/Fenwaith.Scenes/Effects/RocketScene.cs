using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A rocket climbs, turns towards a moving vehicle and follows it.</summary>
public sealed class RocketScene : SkirmishScene
{
    private const float TargetMetresPerSecond = 12;

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.Frames(1);
        var own = AddVehicle(Tanks.Trident, -45, 0, 90, isMine: true);
        var enemy = AddVehicle(Tanks.Reaper, 40, 10, 0, isMine: false);
        Look(Place(0, -95) + new Vector3(0, 22, 0), Place(0, 0) + new Vector3(0, 18, 0));
        yield return Wait.Seconds(0.1);
        Begin(own, enemy);
        enemy.Ricochet = 0;
        yield return Wait.Seconds(0.3);
        var tube = new Node("Tube", at: own.Node.Position + new Vector3(0, 3, 0), turn: new(-25, 90, 0));
        var rocket = PoolManager.Instance.GetPooledShell(ShellType.rocket)!;
        rocket.Setup(new Weapon { shellDamageMin = 50, shellDamageMax = 50 }, own, tube, 100, enemy);
        var photos = 0;
        for (var frame = 1; enemy.CurrentHP == enemy.MaxHP && frame < 700; frame++)
        {
            enemy.Node.Position += enemy.Node.Forward * (TargetMetresPerSecond * Clock.Delta);
            if (frame % 30 == 0) yield return Photograph($"{++photos}");
            else yield return Wait.Frames(1);
        }
        var place = enemy.Node.Position;
        yield return Wait.Seconds(0.1);
        yield return Photograph("hit");
        Look(place + new Vector3(-12, 6, -20), place + new Vector3(0, 2, 0));
        var second = PoolManager.Instance.GetPooledShell(ShellType.rocket)!;
        var secondLauncher = new Node("Near", at: place + new Vector3(-9, 5.2f, -13), turn: new(-4, 50, 0));
        second.Setup(own, secondLauncher, 30, enemy);
        yield return Wait.Seconds(0.2);
        yield return Photograph("near");
    }
}
