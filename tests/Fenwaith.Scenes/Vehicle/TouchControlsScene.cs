/*
 * Sets up a battle between the player's robot and one opponent, with the battle screen on top, and
 * then works the controls by simulated touches. Finger 1 is pressed, held and lifted again before
 * its next use, first on each strafe button and then on open screen for a tap. The order of the
 * setup matters: vehicles are created, two frames pass, weapons are added, the battle starts, and
 * then the player controls are connected to the vehicle.
 */
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Drives a robot with touch controls: two buttons to strafe, and taps to fire.</summary>
public sealed class TouchControlsScene : SkirmishScene
{
    private static GameHost Game => GameHost.Current!;

    public override bool HasTouchControls => true;

    public override Node Build()
    {
        CameraNode.Add(new PlayerCamera());
        return new("Fingers") { base.Build(), BattleScreen.Build(new Desert().MinimapImage) };
    }

    public override IEnumerator<Wait> Play()
    {
        var ownVehicle = AddVehicle(Tanks.Seth, 0, 0, heading: 0, isMine: true);
        var otherVehicle = AddVehicle(Tanks.Bertha, 8, 34, heading: 200, isMine: false);
        yield return Wait.ForFrames(2);
        AddWeapons(ownVehicle);
        AddWeapons(otherVehicle);
        StartBattle(ownVehicle, otherVehicle);
        GameManager.Instance!.PlayerControls.Setup(ownVehicle);
        GameManager.Instance.PlayerControls.EnableAndReleaseVehicle();
        GameGuiManager.Instance!.GunSights.Show();
        GameGuiManager.Instance!.ShowChatButton();
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("1-ready");
        yield return Wait.ForSeconds(3.67);
        yield return TakeScreenshot("1-aim-help-blinks");

        // Taken once before the loop, so the distance logged for Right is measured from the start
        // as well and includes what the strafe to the left has covered.
        var startPosition = ownVehicle.Node.Position;
        foreach (var side in new[] { "Left", "Right" })
        {
            // Holds the button down for five seconds. The picture is taken before the finger is
            // lifted, so it shows the button in use.
            Game.Touch(1, Scenes.Find("Strafe" + side)!.Area.Centre);
            yield return Wait.ForSeconds(5);
            yield return TakeScreenshot($"2-{side}");
            Game.LiftFinger(1);
            yield return Wait.ForSeconds(0.5);
            var distance = ownVehicle.Node.Position - startPosition;
            Log.Info($"{side}: {distance.X:F1} m aside, {distance.Z:F1} m ahead");
        }

        Game.Touch(1, new(Screen.Width * 0.7f, Screen.Height * 0.6f));
        yield return Wait.ForSeconds(0.1);
        // Lifting the finger after 0.1 seconds makes this a tap. The two pictures follow about
        // 0.15 and 0.45 seconds later.
        Game.LiftFinger(1);
        yield return Wait.ForSeconds(0.15);
        yield return TakeScreenshot("3-tap");
        yield return Wait.ForSeconds(0.3);
        yield return TakeScreenshot("4-tap-fades");

        // No vehicle has burst fire yet, so this one is given a burst of six shots, two of which have been fired.
        ownVehicle.Stats.HasBursts = true;
        ownVehicle.Stats.ShotsPerBurst = 6;
        // Sets the controls up again, as the burst values were changed after the first call.
        GameManager.Instance.PlayerControls.Setup(ownVehicle);
        ownVehicle.Weapons.ActiveShot = 2;
        yield return Wait.ForFrames(2);
        yield return TakeScreenshot("5-burst");
    }
}
