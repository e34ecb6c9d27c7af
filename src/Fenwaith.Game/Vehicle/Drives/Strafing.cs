namespace Fenwaith.Game;

/// <summary>The side to which the player lets a robot strafe.</summary>
public enum StrafeDirection { None = 0, Left = -1, Right = 1 }

/// <summary>The sideways movement of a robot: it first turns to the side, and then drives or walks.</summary>
public sealed class Strafing
{
    private const float FullTurnDegrees = 90;

    private float _turnedDegrees; // how far the robot has turned, positive to the right

    public StrafeDirection HeldDirection { get; set; } // the strafe key or button that the player holds

    /// <summary>Whether the last movement was a strafe. Throttle and steering end it, even if the player still holds the key.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Whether the robot is moving sideways, so that throttle and steering have no effect.</summary>
    public bool IsMoving => IsActive && HeldDirection != StrafeDirection.None;

    /// <summary>Whether the robot has turned sideways, so that it can drive.</summary>
    public bool HasTurned => MathF.Abs(_turnedDegrees) >= FullTurnDegrees;

    /// <summary>Whether the robot has to drive forwards (1) or backwards (-1) to get to the right.</summary>
    public int DirectionToRight => MathF.Sign(_turnedDegrees);

    /// <summary>Returns the direction of the strafe keys. If both are down, the one that was pressed last counts.</summary>
    public StrafeDirection ReadKeys()
    {
        var (isLeft, isRight) = (Controls.IsDown(Key.Q), Controls.IsDown(Key.E));
        if (!isLeft && !isRight) return StrafeDirection.None;
        if (!isLeft || Controls.WentDown(Key.E)) return StrafeDirection.Right;
        if (!isRight || Controls.WentDown(Key.Q)) return StrafeDirection.Left;
        return HeldDirection;
    }

    public void Begin() => IsActive = true;
    public void AddTurn(float degrees) => _turnedDegrees += degrees;

    public void End()
    {
        IsActive = false;
        _turnedDegrees = 0;
    }
}
