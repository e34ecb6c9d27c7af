using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the jump pads of each map, and the objects on it that can fall or move.</summary>
public sealed class MapPropsScene : VisualScene
{
    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 50 } };
    private readonly Node _mapParent = new("Place");

    private readonly (MapDesign Map, string Name, (string ObjectName, Vector2 Position)[] Targets)[] _maps =
    [
        (new Aztecs(), "jungle",
        [
            ("pad",    new(446, 160)),
            ("totem",  new(220, 232)),
            ("stele",  new(246, 166)),
            ("hay",    new(408, 209)),
            ("planks", new(234, 204)),
        ]),
        (new Arctic(),  "ice",     [("pad", new(256, 348)), ("bell", new(236, 148)), ("firs", new(92, 226))]),
        (new Volcano(), "volcano", [("pad", new(280, 256)), ("lamps", new(106, 200))]),
        (new Mining(),  "mine",
        [
            ("pad",    new(226, 256)),
            ("bell",   new(208, 112)),
            ("fence",  new(330, 108)),
            ("planks", new(142, 121)),
        ]),
        (new Desert(),  "desert",  [("bunker", new(52, 226)), ("trees", new(248, 172)), ("fence", new(249, 148))]),
    ];

    public override Node Build() => new(Name) { _camera, _mapParent };

    public override IEnumerator<Wait> Play()
    {
        foreach (var (map, name, targets) in _maps)
        {
            var mapNode = map.BuildMap();
            _mapParent.Add(mapNode);
            yield return Wait.ForSeconds(2);
            foreach (var (objectName, position) in targets)
            {
                var direction = MapDesign.Centre - position;
                direction = direction.Length() < 40 ? new(0, 1) : Vector2.Normalize(direction);
                var cameraPosition = new Vector3(position.X + direction.X * 17, 0, position.Y + direction.Y * 17);
                var objectHeight = Terrain.Active!.HeightAt(new(position.X, 0, position.Y));
                cameraPosition.Y = MathF.Max(Terrain.Active.HeightAt(cameraPosition), objectHeight) + 6;
                var heading = float.RadiansToDegrees(MathF.Atan2(-direction.X, -direction.Y));
                _camera.Place(cameraPosition, Rotations.FromAngles(new(15, heading, 0)));
                yield return TakeScreenshot($"{name}-{objectName}");
            }
            if (FindComponent<BreakableList>().Breakables.OfType<FallingProp>().First() is var fallingProp)
            {
                fallingProp.Break(heading: 90);
                yield return Wait.ForSeconds(1.2);
                var position = fallingProp.Node.Position;
                _camera.Place(position + new Vector3(2, 5, -13), Rotations.FromAngles(new(15, 0, 0)));
                yield return TakeScreenshot($"{name}-fallen");
            }
            mapNode.Destroy();
        }
    }
}
