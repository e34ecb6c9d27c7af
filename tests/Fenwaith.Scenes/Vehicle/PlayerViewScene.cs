using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows how the player sees friends and enemies, near and far: in the normal view, in the scope, and while firing.</summary>
public sealed class PlayerViewScene : SkirmishScene
{
    private readonly PlayerCamera _playerCamera = new();

    public override Node Build()
    {
        CameraNode.Add(_playerCamera);
        return new("Sights") { base.Build(), BattleScreen.Build(new Desert().MinimapImage) };
    }

    public override IEnumerator<Wait> Play()
    {
        var ownVehicle = AddVehicle(Tanks.Reaper, 0, 0, heading: 0, isMine: true);
        VehicleController[] otherVehicles =
        [
            AddVehicle(Tanks.Bertha, 8, 28, heading: 200, isMine: false),
            AddVehicle(Tanks.Gremlin, -6, 70, heading: 150, isMine: false),
            AddVehicle(Tanks.Gadfly, 22, 60, heading: 230, isMine: false),
        ];
        yield return Wait.ForFrames(2);
        AddWeapons(ownVehicle);
        StartBattle([ownVehicle, .. otherVehicles]);
        GameManager.Instance!.PlayerControls.Setup(ownVehicle);
        GameManager.Instance.PlayerControls.EnableAndReleaseVehicle();
        yield return Wait.ForSeconds(1);
        GameGuiManager.Instance!.GunSights.Show();
        yield return TakeScreenshot("start");
        for (var i = 0; i < otherVehicles.Length; i++)
        {
            yield return AimAt(otherVehicles[i]);
            yield return TakeScreenshot($"{i}-usual");
            ownVehicle.Weapons.FireGuns();
            yield return Wait.ForSeconds(0.1);
            yield return TakeScreenshot($"{i}-usual-fire");
            ownVehicle.Weapons.StopFire();
            GameManager.Instance.View.ActivateSniper();
            yield return Wait.ForSeconds(1);
            yield return TakeScreenshot($"{i}-sniper");
            GameManager.Instance.View.DeactivateSniper();
            yield return Wait.ForSeconds(1);
        }
    }

    /// <summary>Turns the camera towards the target, like a player who moves the mouse.</summary>
    private Wait AimAt(VehicleController target)
    {
        return Wait.ForOperation(_playerCamera.Begin(TurnCamera()));

        IEnumerator<Wait> TurnCamera()
        {
            for (var i = 0; i < 120; i++)
            {
                _playerCamera.TurnTowards(target.TargetLockPoint!.Position);
                yield return Wait.ForFrames(1);
            }
        }
    }
}
