namespace Fenwaith.Platform;

/// <summary>Settings of OpenGL for kinds of surfaces. They stay in effect, so each pass begins by choosing one.</summary>
internal static class RenderState
{
    /// <summary>Prepares for opaque surfaces, of which only the nearest is visible.</summary>
    public static void BeginSolid()
    {
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableColorBlend();
    }

    /// <summary>Prepares for transparent surfaces, which are drawn over everything behind them without hiding each other.</summary>
    public static void BeginBlending(BlendMode mode)
    {
        Rlgl.SetBlendMode(mode);
        Rlgl.EnableColorBlend();
        Rlgl.DisableDepthMask();
        Rlgl.DisableBackfaceCulling();
    }

    /// <summary>Chooses whether colours are written to the frame. Otherwise, only the depth is.</summary>
    public static void SetColorWriting(bool isEnabled) => Rlgl.ColorMask(isEnabled, isEnabled, isEnabled, isEnabled);

    public static void EndScene()
    {
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableColorBlend();
    }
}
