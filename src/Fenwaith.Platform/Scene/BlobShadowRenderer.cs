namespace Fenwaith.Platform;

/// <summary>Draws the soft round shadows below objects, which fade as the object rises.</summary>
internal sealed class BlobShadowRenderer(BlendedTriangles triangles)
{
    private const float MaxHeight = 12; // a shadow has disappeared when its object is this high above the ground, in metres
    private const float GroundOpacity = 0.42f; // opacity of a shadow whose object is on the ground
    private const float MinOpacity = 0.02f; // shadows with a lower opacity can't be seen

    /// <summary>Opacity about halfway to the edge of a shadow, as a fraction of that in its centre.</summary>
    private const float InnerStrength = 0.6f;

    public void Draw(Stage stage, in View view, Color color)
    {
        foreach (var shadow in stage.BlobShadows)
        {
            var isNear = Vector3.Distance(shadow.Node.Position, view.Eye) < ShadowRenderer.DrawDistance;
            if (isNear && view.ShowsLayerOf(shadow)) AddShadow(shadow, view, color);
        }
        triangles.Draw(BlendMode.Alpha, ShadowRenderer.CameraOffset);
    }

    private void AddShadow(BlobShadow shadow, in View view, Color color)
    {
        var (position, halfSize) = (shadow.Node.Position, new Vector3(shadow.Radius));
        if (!view.IsBoxVisible(position - halfSize - new Vector3(0, MaxHeight, 0), position + halfSize)) return;
        var groundHeight = GroundLevel.GetHeight(position);
        var opacity = GroundOpacity * Math.Clamp(1 - (position.Y - groundHeight) / MaxHeight, 0, 1);
        if (opacity <= MinOpacity) return;
        triangles.AddGroundSpot(position, groundHeight, shadow.Radius, new(color, opacity, view.SpotSideCount), InnerStrength);
    }
}
