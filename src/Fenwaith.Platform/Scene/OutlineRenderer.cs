namespace Fenwaith.Platform;

internal sealed class OutlineRenderer(ShaderProgram shader, MeshDrawer meshDrawer)
{
    private const float ReferenceHeight = 900; // height of the screen to which pixel widths in materials refer

    private readonly JointMatrices _jointMatrices = new();

    public void Draw(List<VisibleModel> models, Viewport viewport)
    {
        if (models.Count == 0) return;
        shader.Use();
        shader.Set("uPixelSize", new Vector2(2f / viewport.Width, 2f / viewport.Height));
        foreach (var (model, mesh, material, _) in models)
        {
            shader.Set("uJoints", _jointMatrices.Get(model));
            shader.Set("uTint", new Vector4(material.Color.R, material.Color.G, material.Color.B, 1));
            shader.Set("uWidth", material.GetNumber("_Outline", defaultValue: 2) * viewport.Height / ReferenceHeight);
            meshDrawer.Draw(mesh.OutlineMesh);
        }
    }
}
