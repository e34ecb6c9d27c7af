namespace Fenwaith.Game;

/// <summary>Makes a robot strafe while a finger is on the button.</summary>
public sealed class StrafeButtonController : Component
{
    public enum StrafeType { Left, Right }

    public required StrafeType TypeOfStrafe { get; init; }
    public bool CanDoAction { get; private set; }

    public void OnEnterStrafeButton() => CanDoAction = true;

    public void OnLeaveStrafeButton()
    {
        CanDoAction = false;
        GameGuiManager.Instance?.StopStrafing();
    }

    public static void StopStrafing(VehicleController? vehicle) =>
        (vehicle?.ParametersController as TrackStrafeController)?.ReleaseStrafe();

    /// <summary>
    /// Repeats the strafe command in every physics step. If the player holds two buttons and releases one, the other takes effect again.
    /// </summary>
    public override void OnPhysicsStep()
    {
        if (!CanDoAction) return;
        if (TypeOfStrafe == StrafeType.Left) GameGuiManager.Instance?.TurnLeft();
        else GameGuiManager.Instance?.TurnRight();
    }
}
