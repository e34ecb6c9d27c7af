namespace Fenwaith.Game;

/// <summary>Converts positions on the battlefield to positions on the minimap's image, whose origin is its upper left corner.</summary>
/// <param name="UnitsPerMetre">Screen units per metre, from west to east and from south to north.</param>
/// <param name="ImageHeight">Height of the image in screen units.</param>
public readonly record struct MinimapScale(Vector2 UnitsPerMetre, float ImageHeight)
{
    public Vector3 ToMap(Vector3 position) => new(position.X * UnitsPerMetre.X, position.Z * UnitsPerMetre.Y - ImageHeight, 0);

    /// <summary>Returns a node's rotation on the minimap, where north is up.</summary>
    public static Quaternion GetRotation(Node node)
    {
        var forward = node.Forward;
        return Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.Atan2(forward.X, forward.Z));
    }
}
