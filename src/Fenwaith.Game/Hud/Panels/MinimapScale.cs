namespace Fenwaith.Game;

/// <summary>Converts positions on the battlefield to positions from the upper left corner of the minimap.</summary>
/// <param name="PixelsPerMetre">Pixels per metre, from west to east and from south to north.</param>
public readonly record struct MinimapScale(Vector2 PixelsPerMetre, float ImageHeight)
{
    public Vector3 ToMap(Vector3 position) => new(position.X * PixelsPerMetre.X, position.Z * PixelsPerMetre.Y - ImageHeight, 0);

    /// <summary>Returns a node's rotation on the minimap, where north is up.</summary>
    public static Quaternion GetRotation(Node node)
    {
        var forward = node.Forward;
        return Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.Atan2(forward.X, forward.Z));
    }
}
