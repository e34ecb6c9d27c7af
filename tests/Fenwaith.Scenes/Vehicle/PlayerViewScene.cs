using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows how the player sees friends and enemies, near and far: in the normal view, in the scope, and while firing.</summary>
public sealed class PlayerViewScene : SkirmishScene
{
    private readonly PlayerCamera _view = new();

    public override Node Build()
    {
        Eye.Add(_view);
        return new("Sights") { base.Build(), BattleScreen.Build(new Desert().Minimap) };
    }

    public override IEnumerator<Wait> Play()
    {
        var own = AddVehicle(Tanks.Reaper, 0, 0, heading: 0, isMine: true);
        VehicleController[] others =
        [
            AddVehicle(Tanks.Bertha, 8, 28, heading: 200, isMine: false),
            AddVehicle(Tanks.Gremlin, -6, 70, heading: 150, isMine: false),
            AddVehicle(Tanks.Gadfly, 22, 60, heading: 230, isMine: false),
        ];
        yield return Wait.Frames(2);
        Arm(own);
        Begin([own, .. others]);
        GameManager.Instance!.SetupMyTank(own);
        GameManager.Instance.ActivateMyTankMovement();
        yield return Wait.Seconds(1);
        GameGuiManager.Instance!.ActivateGunSight();
        GameGuiManager.Instance.ActivateGunSightIndicator();
        yield return Photograph("start");
        for (var i = 0; i < others.Length; i++)
        {
            yield return Aim(others[i]);
            yield return Photograph($"{i}-usual");
            own.Fire();
            yield return Wait.Seconds(0.1);
            yield return Photograph($"{i}-usual-fire");
            own.StopFire();
            GameManager.Instance.ActivateSniper();
            yield return Wait.Seconds(1);
            yield return Photograph($"{i}-sniper");
            GameManager.Instance.DeactivateSniper();
            yield return Wait.Seconds(1);
        }
    }

    /// <summary>Turns the camera towards the target, like a player who moves the mouse.</summary>
    private Wait Aim(VehicleController target)
    {
        return Wait.For(_view.Begin(Turn()));

        IEnumerator<Wait> Turn()
        {
            for (var i = 0; i < 120; i++)
            {
                _view.TurnTowards(target.TargetLockPoint!.Position);
                yield return Wait.Frames(1);
            }
        }
    }
}
