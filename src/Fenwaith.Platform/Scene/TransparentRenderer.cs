namespace Fenwaith.Platform;

/// <summary>Draws transparent surfaces, such as shields, beams and marks on the ground.</summary>
internal sealed class TransparentRenderer(Shaders shaders, GpuCache gpuCache, MeshDrawer meshDrawer)
{
    private readonly JointMatrices _jointMatrices = new();

    public void Draw(in VisibleModel visibleModel)
    {
        var (model, mesh, material, _) = visibleModel;
        RenderState.BeginBlending(material.Kind == MaterialKind.Additive ? BlendMode.Additive : BlendMode.Alpha);
        var rimStrength = material.GetNumber("_Rim");
        if (rimStrength > 0) Rlgl.EnableBackfaceCulling(); // the back of a closed surface must not glow as well
        var image = mesh.TextureCoordinates == null ? null : material.GetPicture("_MainTex");
        var program = image == null ? shaders.Transparent : shaders.TransparentTextured;
        program.Use();
        program.Set("uJoints", _jointMatrices.Get(model));
        program.Set("uTint", new Vector4(material.Color.R, material.Color.G, material.Color.B, material.Color.A));
        program.Set("uRim", rimStrength);
        program.Set("uCameraOffset", material.GetNumber("_Pull"));
        if (image != null) UseTexture(program, gpuCache.Get(image), material.GetOffset("_MainTex"));
        meshDrawer.Draw(mesh);
        if (image != null) Rlgl.DisableTexture();
    }

    private static void UseTexture(ShaderProgram program, uint texture, Vector2 offset)
    {
        const int horizontalWrap = 0x2802, verticalWrap = 0x2803, repeatMode = 0x2901;
        // Textures that scroll have to repeat at their edges.
        if (offset.X != 0) Rlgl.TextureParameters(texture, horizontalWrap, repeatMode);
        if (offset.Y != 0) Rlgl.TextureParameters(texture, verticalWrap, repeatMode);
        program.Set("uOffset", offset);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(texture);
    }
}
