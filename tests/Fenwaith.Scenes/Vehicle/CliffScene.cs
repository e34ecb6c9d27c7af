using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>All kinds of ground vehicles drive against a cliff, straight and at an angle, and then release the throttle.</summary>
public sealed class CliffScene : CourseScene
{
    private const float CliffZ = 84;

    public override IEnumerator<Wait> Play()
    {
        LineUp(Tanks.Trident, Tanks.Gecko, Tanks.Seth, Tanks.Shadow, Tanks.Draco);
        yield return Wait.Frames(2);
        Begin();
        Look(new(44, 9, 6), new(10, 2, CliffZ - Start.Z));
        foreach (var (name, heading) in new[] { ("straight", 0), ("aslant", 60) })
        {
            for (var i = 0; i < Drivers.Count; i++)
            {
                var place = Start + new Vector3(i * 7 - heading / 2, 0.2f, 8);
                Drivers[i].Node.Place(place, Rotations.FromAngles(new(0, heading, 0)));
            }
            Drive(1, 0);
            for (var second = 1; second <= 4; second++)
            {
                yield return Wait.Seconds(1);
                if (second % 2 == 0) yield return Photograph($"{name}-{second}");
            }
            Drive(0, 0);
            yield return Wait.Seconds(3);
            yield return Photograph($"{name}-let-go");
        }
    }

    protected override float Height(float x, float z) => Start.Y + 1.3f * Math.Clamp(z - CliffZ, 0, 12);
}
