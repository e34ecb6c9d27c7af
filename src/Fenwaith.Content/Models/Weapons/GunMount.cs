namespace Fenwaith.Content;

/// <summary>The mount on which a vehicle carries its cannon. It determines the cannon's size.</summary>
/// <param name="ArmOffset">Metres from the centre to each of the two arms that carry barrels, or 0 for a single gun.</param>
public readonly record struct GunMount(float Length, float BarrelRadius, float ArmOffset = 0)
{
    public int ArmCount => ArmOffset > 0 ? 2 : 1;

    public static GunMount operator *(GunMount mount, float scale) =>
        new(mount.Length * scale, mount.BarrelRadius * scale, mount.ArmOffset * scale);
}

/// <summary>Marks a node that carries a cannon, and holds the mount that the cannon has to fit.</summary>
internal sealed class GunMountNode : Component
{
    public required GunMount Mount { get; init; }

    /// <summary>Whether the cannon is shown without a vehicle, and so needs a post to stand on.</summary>
    public bool HasPost { get; init; }
}
