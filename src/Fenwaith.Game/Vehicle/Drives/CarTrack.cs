namespace Fenwaith.Game;

/// <summary>A track that the model of a car may have around its wheels. It is only shown, and has no effect on the driving.</summary>
/// <param name="textureLengthsPerRevolution">How far the texture scrolls in one revolution of the wheels.</param>
/// <param name="returnRollers">Wheels that support the track from above.</param>
public sealed class CarTrack(TrackTexture texture, float textureLengthsPerRevolution, IReadOnlyList<WheelData> returnRollers)
{
    private const float SecondsPerMinute = 60;

    public void Run(float rpm)
    {
        foreach (var roller in returnRollers) roller.Spin(Clock.Delta * rpm * WheelData.DegreesPerSecondPerRpm);
        texture.Run(rpm * Clock.Delta * textureLengthsPerRevolution / SecondsPerMinute);
    }
}
