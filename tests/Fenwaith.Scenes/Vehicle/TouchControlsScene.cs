using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Drives a robot with touch controls: two buttons to strafe, and taps to fire.</summary>
public sealed class TouchControlsScene : SkirmishScene
{
    private static GameHost Game => GameHost.Running!;

    public override bool IsTouch => true;

    public override Node Build()
    {
        Eye.Add(new PlayerCamera());
        return new("Fingers") { base.Build(), BattleScreen.Build(new Desert().Minimap) };
    }

    public override IEnumerator<Wait> Play()
    {
        var own = AddVehicle(Tanks.Seth, 0, 0, heading: 0, isMine: true);
        var other = AddVehicle(Tanks.Bertha, 8, 34, heading: 200, isMine: false);
        yield return Wait.Frames(2);
        Arm(own);
        Arm(other);
        Begin(own, other);
        GameManager.Instance!.SetupMyTank(own);
        GameManager.Instance.ActivateMyTankMovement();
        GameGuiManager.Instance!.ActivateGunSight();
        GameGuiManager.Instance.ActivateGunSightIndicator();
        GameGuiManager.Instance.ActivateChat();
        yield return Wait.Seconds(1);
        yield return Photograph("1-ready");
        yield return Wait.Seconds(3.67);
        yield return Photograph("1-aim-help-blinks");

        var begin = own.Node.Position;
        foreach (var side in new[] { "Left", "Right" })
        {
            Game.Touch(1, CentreOf(Scenes.Find("Strafe" + side)!));
            yield return Wait.Seconds(5);
            yield return Photograph($"2-{side}");
            Game.LiftFinger(1);
            yield return Wait.Seconds(0.5);
            var distance = own.Node.Position - begin;
            Log.Info($"{side}: {distance.X:F1} m aside, {distance.Z:F1} m ahead");
        }

        Game.Touch(1, new(Screen.Width * 0.7f, Screen.Height * 0.6f));
        yield return Wait.Seconds(0.1);
        Game.LiftFinger(1);
        yield return Wait.Seconds(0.15);
        yield return Photograph("3-tap");
        yield return Wait.Seconds(0.3);
        yield return Photograph("4-tap-fades");

        // No vehicle has burst fire yet, so this one is given a burst of six shots, two of which have been fired.
        own.EnableBurstFire = true;
        own.numberOfShotsInBurst = 6;
        GameManager.Instance.SetupMyTank(own);
        own.ActiveShot = 2;
        yield return Wait.Frames(2);
        yield return Photograph("5-burst");
    }

    private static Vector2 CentreOf(Node control) => (control.Area.Corner(0) + control.Area.Corner(2)) / 2;
}
