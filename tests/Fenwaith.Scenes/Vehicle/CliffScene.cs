using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>All kinds of ground vehicles drive against a cliff, straight and at an angle, and then release the throttle.</summary>
public sealed class CliffScene : CourseScene
{
    private const float CliffZ = 84;

    public override IEnumerator<Wait> Play()
    {
        AddVehicles(Tanks.Trident, Tanks.Gecko, Tanks.Seth, Tanks.Shadow, Tanks.Draco);
        yield return Wait.ForFrames(2);
        StartBattle();
        PlaceCamera(new(44, 9, 6), new(10, 2, CliffZ - StartPosition.Z));
        foreach (var (name, heading) in new[] { ("straight", 0), ("aslant", 60) })
        {
            for (var i = 0; i < Drivers.Count; i++)
            {
                var position = StartPosition + new Vector3(i * 7 - heading / 2, 0.2f, 8);
                Drivers[i].Node.Place(position, Rotations.FromAngles(new(0, heading, 0)));
            }
            SetControls(1, 0);
            for (var second = 1; second <= 4; second++)
            {
                yield return Wait.ForSeconds(1);
                if (second % 2 == 0) yield return TakeScreenshot($"{name}-{second}");
            }
            SetControls(0, 0);
            yield return Wait.ForSeconds(3);
            yield return TakeScreenshot($"{name}-let-go");
        }
    }

    protected override float GetHeight(float x, float z) => StartPosition.Y + 1.3f * Math.Clamp(z - CliffZ, 0, 12);
}
