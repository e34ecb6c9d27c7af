namespace Fenwaith.Content;

/// <summary>The mount on which a vehicle carries its cannon. It determines the cannon's size.</summary>
/// <param name="Length">Length of a long barrel in metres. Calibre is the barrel's radius.</param>
/// <param name="ArmOffset">Metres from the middle to each of two arms, between which the barrels alternate. 0 if there is one gun in the
/// middle.</param>
public readonly record struct GunMount(float Length, float Calibre, float ArmOffset = 0)
{
    public int ArmCount => ArmOffset > 0 ? 2 : 1;
    public static GunMount operator *(GunMount mount, float scale) => new(mount.Length * scale, mount.Calibre * scale, mount.ArmOffset * scale);

    /// <summary>Marks a node that carries a cannon, and holds the mount that the cannon has to fit.</summary>
    internal sealed class Joint : Component
    {
        public required GunMount Mount { get; init; }

        /// <summary>Whether the cannon is shown without a vehicle, and so needs a post to stand on.</summary>
        public bool HasPost { get; init; }
    }
}
