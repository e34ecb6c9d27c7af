using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>A picture with fewer pixels than its place in the window, for machines on which each of them counts.</summary>
internal sealed class CoarsePicture
{
    private const float Share = 0.6f;

    private RenderTexture2D _picture;

    /// <returns>The place to draw into, until the end.</returns>
    public Viewport Begin(in Viewport viewport)
    {
        Resize(Math.Max((int)(viewport.Width * Share), 1), Math.Max((int)(viewport.Height * Share), 1));
        Raylib.BeginTextureMode(_picture);
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        var (width, height) = (_picture.Texture.Width, _picture.Texture.Height);
        return new(0, 0, width, height, height);
    }

    /// <summary>Shows the picture in its place.</summary>
    public void End(in Viewport viewport)
    {
        Raylib.EndTextureMode();
        Rlgl.DisableColorBlend(); // what it holds beside its colours says nothing about how clear it is
        Raylib.DrawTexturePro(_picture.Texture, new(0, 0, _picture.Texture.Width, -_picture.Texture.Height), new(viewport.X, viewport.Y, viewport.Width, viewport.Height), default, 0, Raylib_cs.Color.White);
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableColorBlend();
    }

    private void Resize(int width, int height)
    {
        if (_picture.Texture.Width == width && _picture.Texture.Height == height) return;
        if (_picture.Id != 0) Raylib.UnloadRenderTexture(_picture);
        _picture = Raylib.LoadRenderTexture(width, height);
        Raylib.SetTextureFilter(_picture.Texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(_picture.Texture, TextureWrap.Clamp);
    }
}
