using Fenwaith.Content;

namespace Fenwaith.Tests;

public sealed class WalkingLegTests
{
    [Theory]
    [InlineData(-1.9f, 0)]
    [InlineData(-1.5f, 0.8f)]
    [InlineData(-1.2f, -0.9f)]
    public void Thigh_and_shin_reach_the_ankle(float height, float forwardOffset)
    {
        const float thighLength = 1.1f, shinLength = 1.4f;
        var (thighAngle, shinAngle) = WalkingLeg.FindAngles(thighLength, shinLength, new(height, forwardOffset));
        var ankle = thighLength * GetDirection(thighAngle) + shinLength * GetDirection(shinAngle);
        Assert.Equal(0, Vector2.Distance(new(height, forwardOffset), ankle), tolerance: 0.001f);

        static Vector2 GetDirection(float angle) => new(MathF.Cos(angle), MathF.Sin(angle));
    }
}
