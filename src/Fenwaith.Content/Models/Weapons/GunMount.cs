namespace Fenwaith.Content;

/// <summary>Where and how large a vehicle carries its cannon. It sits on the joint that the weapon is placed on.</summary>
/// <param name="Length">Metres of a long barrel, and of its radius.</param>
/// <param name="Apart">Metres from the middle to each of two arms, which carry the barrels in turn; 0: one gun in the middle.</param>
public readonly record struct GunMount(float Length, float Calibre, float Apart = 0)
{
    public int Arms => Apart > 0 ? 2 : 1;
    public static GunMount operator *(GunMount mount, float scale) => new(mount.Length * scale, mount.Calibre * scale, mount.Apart * scale);

    /// <summary>Tells whatever is placed below its node.</summary>
    internal sealed class Joint : Component
    {
        public required GunMount Mount { get; init; }

        /// <summary>It carries no vehicle's gun but one that stands alone.</summary>
        public bool HasFoot { get; init; }
    }
}
