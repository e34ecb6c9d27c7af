namespace Fenwaith.Game;

/// <summary>Makes a robot strafe for as long as a finger is on the button.</summary>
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

    /// <summary>Repeated in every step, so that if both buttons were pressed, strafing continues with the one that's still held.</summary>
    public override void PhysicsStep()
    {
        if (!CanDoAction) return;
        if (TypeOfStrafe == StrafeType.Left) GameGuiManager.Instance?.TurnLeft();
        else GameGuiManager.Instance?.TurnRight();
    }
}
