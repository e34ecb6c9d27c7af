using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>A picture with fewer pixels than its place in the window, for machines on which each of them counts.</summary>
internal sealed class CoarsePicture
{
    private const float Share = 0.6f;

    private RenderTexture2D _picture;

    /// <param name="draw">Is told the size of the picture.</param>
    public void Show(in Viewport viewport, Action<Viewport> draw)
    {
        var (width, height) = ((int)(viewport.Width * Share), (int)(viewport.Height * Share));
        if (width <= 0 || height <= 0) return;
        if (_picture.Texture.Width != width || _picture.Texture.Height != height) Begin(width, height);
        Raylib.BeginTextureMode(_picture);
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        draw(new(0, 0, width, height, height));
        Raylib.EndTextureMode();
        Rlgl.DisableColorBlend(); // what it holds beside its colours says nothing about how clear it is
        Raylib.DrawTexturePro(_picture.Texture, new(0, 0, width, -height), new(viewport.X, viewport.Y, viewport.Width, viewport.Height), default, 0, Raylib_cs.Color.White);
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableColorBlend();
    }

    private void Begin(int width, int height)
    {
        if (_picture.Id != 0) Raylib.UnloadRenderTexture(_picture);
        _picture = Raylib.LoadRenderTexture(width, height);
        Raylib.SetTextureFilter(_picture.Texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(_picture.Texture, TextureWrap.Clamp);
    }
}
