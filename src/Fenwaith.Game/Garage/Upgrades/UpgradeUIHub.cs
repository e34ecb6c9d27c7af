namespace Fenwaith.Game;

/// <summary>A turntable on the ring of upgrades. It turns while it stands before the camera.</summary>
public sealed class UpgradeUIHub : Component
{
    private const float RotationSpeed = 14;

    /// <summary>What it shows hangs on it.</summary>
    public required Node Item { get; init; }

    /// <summary>The stand, while it is in front and otherwise.</summary>
    public required Node Lit { get; init; }
    public required Node Dark { get; init; }

    public bool IsInFront { get; set; }

    public override void Frame()
    {
        (Lit.IsOn, Dark.IsOn) = (IsInFront, !IsInFront);
        if (IsInFront) Item.LocalRotation = Quaternion.Normalize(Item.LocalRotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, RotationSpeed * MathF.PI / 180 * Clock.Delta));
    }
}
