using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>How the player's weapons react to keys and buttons.</summary>
public sealed class FireControlTests : IDisposable
{
    private readonly Battlefield _battlefield = new(hasPlayerCamera: true, hasScreen: true);
    private readonly VehicleController _ownVehicle;

    public FireControlTests()
    {
        _ownVehicle = _battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = _battlefield.AddVehicle(Tanks.Bertha, z: 50, isMine: false, isTeamA: false);
        _battlefield.BeginBattle(_ownVehicle, enemy);
        Battlefield.EquipWeapons(_ownVehicle, shotsPerMinute: 20);
        _battlefield.Battle.PlayerControls.Setup(_ownVehicle);
        _battlefield.Battle.PlayerControls.EnableAndReleaseVehicle();
        _battlefield.PlayerCamera.OpenSniperView(_ownVehicle.Node.Position + new Vector3(0, 0, 150));
        _battlefield.Advance(2);
    }

    private static GameHost Game => GameHost.Current!;
    private Weapon Cannon => _ownVehicle.Weapons.Cannon!;
    private Weapon Launcher => _ownVehicle.Weapons.RocketLauncher!;

    public void Dispose() => _battlefield.Dispose();

    [Fact]
    public void Held_controls_work_again_after_the_menu_is_closed()
    {
        _battlefield.SetKey(Key.W, isDown: true);
        Game.PressPointer();
        _battlefield.Advance(1);
        Tap(Key.Escape);
        _battlefield.Advance(2);
        Assert.Equal((false, 0), (Cannon.IsFiring, (int)_ownVehicle.CurrentSpeed));
        Tap(Key.Escape);
        _battlefield.Advance(2);
        Assert.True(Cannon.IsFiring && _ownVehicle.CurrentSpeed > 10);
        Tap(Key.Escape);
        Game.ReleasePointer();
        _battlefield.SetKey(Key.W, isDown: false);
        Tap(Key.Escape);
        _battlefield.Advance(2);
        Assert.Equal((false, 0), (Cannon.IsFiring, (int)_ownVehicle.CurrentSpeed));
    }

    [Fact]
    public void Weapon_fires_while_any_of_its_controls_is_held()
    {
        _battlefield.SetKey(Key.Space, isDown: true);
        Game.PressPointer(1);
        _battlefield.Advance(0.1);
        foreach (var key in new[] { Key.N, Key.M }) Tap(key);
        Game.PressPointer();
        _battlefield.Advance(0.1);
        Game.ReleasePointer();
        _battlefield.Advance(0.1);
        Assert.Equal((true, true), (Cannon.IsFiring, Launcher.IsFiring));
        _battlefield.SetKey(Key.Space, isDown: false);
        _battlefield.Advance(0.1);
        Assert.Equal((false, true), (Cannon.IsFiring, Launcher.IsFiring));
    }

    /// <param name="secondsBefore">Seconds between the key press and the end of reloading.</param>
    /// <param name="nextKey">The key that the player presses afterwards.</param>
    [Theory]
    [InlineData(Key.Space, 0.17, Key.None, true)]
    [InlineData(Key.M, 0.17, Key.None, true)]
    [InlineData(Key.Space, 0.17, Key.Space, true)]
    [InlineData(Key.Space, 0.3, Key.None, false)]
    [InlineData(Key.M, 0.17, Key.Escape, false)]
    public void Click_just_before_reloading_ends_fires_one_shot(Key fireKey, double secondsBefore, Key nextKey, bool isShotFired)
    {
        var weapon = fireKey == Key.Space ? Cannon : Launcher;
        Tap(fireKey);
        _battlefield.Advance(1);
        while (weapon.GetReloadTimeRemaining() > secondsBefore) _battlefield.Advance(0.01, frameSeconds: 0.01);
        Tap(fireKey);
        Tap(nextKey);
        _battlefield.Advance(0.2);
        Assert.Equal(isShotFired, weapon.IsReloadingShell());
        _battlefield.Advance(weapon.GetReloadTime() + 0.5);
        Assert.False(weapon.IsReloadingShell());
    }

    private void Tap(Key key)
    {
        _battlefield.SetKey(key, isDown: true);
        _battlefield.Advance(0.04);
        _battlefield.SetKey(key, isDown: false);
        _battlefield.Advance(0.04);
    }
}
