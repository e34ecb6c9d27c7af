namespace Fenwaith.Platform;

/// <summary>Draws a camera's view at a lower resolution than the window's, for slow computers.</summary>
internal sealed class LowResolutionView
{
    /// <summary>Resolution of the view, as a fraction of the window's. It is enlarged without filtering, because that is slow.</summary>
    private const float ResolutionScale = 0.5f;

    private readonly uint _vertexArray = Rlgl.LoadVertexArray();
    private readonly ShaderProgram _copyProgram = new("copy.vert", "copy.frag");
    private RenderTexture2D _renderTexture;

    public Viewport Begin(in Viewport viewport)
    {
        Resize(Math.Max((int)(viewport.Width * ResolutionScale), 1), Math.Max((int)(viewport.Height * ResolutionScale), 1));
        Raylib.BeginTextureMode(_renderTexture);
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        var (width, height) = (_renderTexture.Texture.Width, _renderTexture.Texture.Height);
        return new(0, 0, width, height, height);
    }

    public void End(in Viewport viewport)
    {
        Raylib.EndTextureMode();
        Rlgl.DisableColorBlend(); // the alpha channel holds shadow data here, not opacity
        Rlgl.Viewport(viewport.X, viewport.WindowHeight - viewport.Y - viewport.Height, viewport.Width, viewport.Height);
        _copyProgram.Use();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(_renderTexture.Texture.Id);
        Rlgl.EnableVertexArray(_vertexArray);
        Rlgl.DrawVertexArray(0, 3);
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        Rlgl.EnableColorBlend();
    }

    private void Resize(int width, int height)
    {
        if (_renderTexture.Texture.Width == width && _renderTexture.Texture.Height == height) return;
        if (_renderTexture.Id != 0) Raylib.UnloadRenderTexture(_renderTexture);
        _renderTexture = Raylib.LoadRenderTexture(width, height);
        Raylib.SetTextureFilter(_renderTexture.Texture, TextureFilter.Point);
        Raylib.SetTextureWrap(_renderTexture.Texture, TextureWrap.Clamp);
    }
}
