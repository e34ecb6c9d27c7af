namespace Fenwaith.Content;

/// <summary>Circles slowly above the middle of a map.</summary>
public sealed class Overlook : Component
{
    private const float Radius = 74, Height = 21, DegreesPerSecond = 2.4f;

    public override void LateFrame()
    {
        var (sine, cosine) = MathF.SinCos((float)(Clock.Now * DegreesPerSecond % 360 + 200) * MathF.PI / 180);
        var middle = new Vector3(Land.Middle.X, (Terrain.Active?.HeightAt(new(Land.Middle.X, 0, Land.Middle.Y)) ?? 0) + 5, Land.Middle.Y);
        var eye = middle + new Vector3(sine * Radius, Height, cosine * Radius);
        Node.Place(eye, Turns.Looking(middle - eye, Vector3.UnitY));
    }
}
