namespace Fenwaith.Game;

/// <summary>Leans a flying vehicle into its turns. The faster it flies, the further it banks.</summary>
public sealed class Banking
{
    public float MaxDegrees { get; set; } = 20; // at top speed
    public float DegreesPerSecond { get; set; } = 30;

    /// <summary>Rotation about the forward axis in degrees, negative if the vehicle banks to the right.</summary>
    public float Roll { get; private set; }

    /// <summary>The shorter way to turn: 1 is right, -1 left, 0 if both are equally long. Fractions of a degree don't count.</summary>
    public static int GetTurnSide(Quaternion from, Quaternion to)
    {
        var degreesToRight = ((int)Rotations.ToAngles(to).Y - (int)Rotations.ToAngles(from).Y + 360) % 360;
        return degreesToRight switch { 0 or 180 => 0, < 180 => 1, _ => -1 };
    }

    /// <summary>Banks the vehicle a little further.</summary>
    /// <param name="side">1 to bank to the right, -1 to the left, 0 to fly level again.</param>
    public void Update(int side, float speed, float maxSpeed)
    {
        var maxChange = DegreesPerSecond * Clock.Delta;
        var maxRoll = MathF.Abs(MaxDegrees * speed / Math.Max(maxSpeed, 1));
        Roll = side switch
        {
            > 0 => Math.Max(-maxRoll, Roll - maxChange),
            < 0 => Math.Min(maxRoll, Roll + maxChange),
            _ => Roll - Math.Clamp(Roll, -maxChange, maxChange),
        };
    }
}
