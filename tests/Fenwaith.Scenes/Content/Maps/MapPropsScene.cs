using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the jump pads of each map, and the objects on it that can fall or move.</summary>
public sealed class MapPropsScene : VisualScene
{
    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 50 } };
    private readonly Node _place = new("Place");

    private readonly (MapDesign Land, string Name, (string What, Vector2 At)[] Spots)[] _maps =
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

    public override Node Build() => new(Name) { _camera, _place };

    public override IEnumerator<Wait> Play()
    {
        foreach (var (land, name, spots) in _maps)
        {
            var mapNode = land.Build();
            _place.Add(mapNode);
            yield return Wait.Seconds(2);
            foreach (var (what, at) in spots)
            {
                var away = MapDesign.Middle - at;
                away = away.Length() < 40 ? new(0, 1) : Vector2.Normalize(away);
                var eye = new Vector3(at.X + away.X * 17, 0, at.Y + away.Y * 17);
                var objectHeight = Terrain.Active!.HeightAt(new(at.X, 0, at.Y));
                eye.Y = MathF.Max(Terrain.Active.HeightAt(eye), objectHeight) + 6;
                var heading = float.RadiansToDegrees(MathF.Atan2(-away.X, -away.Y));
                _camera.Place(eye, Rotations.FromAngles(new(15, heading, 0)));
                yield return Photograph($"{name}-{what}");
            }
            if (Find<BreakableList>().Breakables.OfType<FallingProp>().First() is var falling)
            {
                falling.Break(heading: 90);
                yield return Wait.Seconds(1.2);
                var at = falling.Node.Position;
                _camera.Place(at + new Vector3(2, 5, -13), Rotations.FromAngles(new(15, 0, 0)));
                yield return Photograph($"{name}-fallen");
            }
            mapNode.Destroy();
        }
    }
}
