/*
 * Draws the ground models with one shader, which gets the shadow colour once per call but a
 * position and a shade texture for each model.
 */
namespace Fenwaith.Platform;

internal sealed class GroundRenderer(ShaderProgram shader, GpuCache gpuCache, MeshDrawer meshDrawer)
{
    public void Draw(List<VisibleModel> models, Atmosphere atmosphere)
    {
        if (models.Count == 0) return;
        shader.Use();
        shader.Set("uShadow", new Vector3(atmosphere.ShadowColor.R, atmosphere.ShadowColor.G, atmosphere.ShadowColor.B));
        foreach (var (model, mesh, material, _) in models)
        {
            shader.Set("uGroundPosition", model.Node.Position);
            // Without a terrain of positive width, the divisor is 1, never zero.
            shader.Set("uShadeArea", new Vector3(0, 0, 1 / (Terrain.Active is { Width: > 0 } terrain ? terrain.Width : 1)));
            Rlgl.ActiveTextureSlot(0);
            // Without a picture, the default white texture replaces the previous model's, which
            // would otherwise stay bound.
            Rlgl.EnableTexture(material.GetPicture("_MainTex") is { } shadeMap ? gpuCache.Get(shadeMap) : Rlgl.GetTextureIdDefault());
            meshDrawer.Draw(mesh);
        }
        Rlgl.DisableTexture();
    }
}
