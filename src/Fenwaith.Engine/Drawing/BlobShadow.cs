namespace Fenwaith.Engine;

/// <summary>A soft round shadow on the ground below an object.</summary>
public sealed class BlobShadow : Component
{
    public float Radius { get; set; } = 1;

    internal override void OnActivated() => Drawables.BlobShadows.Add(this);
    internal override void OnDeactivated() => Drawables.BlobShadows.Remove(this);
}
