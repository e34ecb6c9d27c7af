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

    /// <summary>Stops strafing. The speed of a robot that isn't strafing doesn't change.</summary>
    public static void StopStrafing(VehicleController? vehicle)
    {
        if (vehicle?.ParametersController is not { } parameters) return;
        if (parameters.IsStrafe) parameters.StopStrafing();
        parameters.StrafeInput = StrafeDirection.None;
    }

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
