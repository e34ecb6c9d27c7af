namespace Fenwaith.Game;

// Older names for banking into turns. "Left" and "right" are the wrong way round.
public sealed partial class FlightParameters
{
    public float strafeSpeedAngle { get => BankSpeed; set => BankSpeed = value; }
    public float maxStrafeAngle { get => MaxBank; set => MaxBank = value; }
    public void LeftStrafe() => Bank(1);
    public void RightStrafe() => Bank(-1);
    public void ReturnStrafe() => Bank(0);
}
