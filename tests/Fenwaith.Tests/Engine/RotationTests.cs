namespace Fenwaith.Tests;

public sealed class RotationTests
{
    [Theory]
    [InlineData(0, 90, 0, 1, 0, 0)] // a positive yaw turns to the right
    [InlineData(30, 0, 0, 0, -0.5f, 0.8660254f)] // a positive pitch lowers the nose
    [InlineData(30, 90, 40, 0.8660254f, -0.5f, 0)] // roll doesn't change where the nose points
    public void Rotation_from_angles_points_in_the_expected_direction(float pitch, float yaw, float roll, float x, float y, float z)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(pitch, yaw, roll)));
        Assert.True(Vector3.Distance(new(x, y, z), forward) < 1e-5f, forward.ToString());
    }

    [Fact]
    public void Rotation_can_be_recreated_from_its_angles()
    {
        Dice.Seed(5);
        for (var i = 0; i < 500; i++)
        {
            var pitch = i % 10 == 0 ? 90 * (i % 20 - 10) / 10 : Dice.NextFloat(-360, 360);
            var rotation = Rotations.FromAngles(new(pitch, Dice.NextFloat(-720, 720), Dice.NextFloat(-360, 360)));
            var angles = Rotations.ToAngles(rotation);
            Assert.InRange(MathF.Min(angles.X, MathF.Min(angles.Y, angles.Z)), 0, 360);
            Assert.True(MathF.Abs(Quaternion.Dot(rotation, Rotations.FromAngles(angles))) > 0.9999f, $"{rotation} {angles}");
        }
    }

    [Fact]
    public void Rotation_towards_a_target_stops_at_the_target()
    {
        var (rotation, target) = (Quaternion.Identity, Rotations.FromAngles(new(0, 100, 0)));
        for (var i = 0; i < 9; i++) rotation = Rotations.RotateTowards(rotation, target, maxDegrees: 10);
        Assert.Equal(90, Rotations.ToAngles(rotation).Y, tolerance: 0.1f);
        for (var i = 0; i < 3; i++) rotation = Rotations.RotateTowards(rotation, target, maxDegrees: 10);
        Assert.True(Rotations.AreAlmostEqual(rotation, target));

        foreach (var startDirection in new[] { Vector3.UnitZ, Vector3.UnitX, Vector3.UnitY })
        {
            var direction = Rotations.RotateTowards(startDirection * 3, -startDirection, maxRadians: 0.5f);
            Assert.Equal(3, direction.Length(), tolerance: 1e-4f);
            Assert.Equal(0.5f * 180 / MathF.PI, Rotations.DegreesBetween(startDirection, direction), tolerance: 0.01f);
            var oppositeDirection = Vector3.Transform(startDirection, Rotations.FromTo(startDirection, -startDirection));
            Assert.True(Vector3.Distance(oppositeDirection, -startDirection) < 1e-5f);
        }
    }
}
