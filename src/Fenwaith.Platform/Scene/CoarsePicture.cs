using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>A picture with fewer pixels than its place in the window, for machines on which each of them counts.</summary>
internal sealed class CoarsePicture
{
    /// <summary>Each pixel shows as four: smoothing them would take longer than all of the ground.</summary>
    private const float Share = 0.5f;

    // One large triangle over the whole place. It only copies: each thing more that a pixel has to do is felt here.
    private const string Corner = """
        #version 330
        out vec2 vPicture;
        void main()
        {
            vPicture = vec2(gl_VertexID << 1 & 2, gl_VertexID & 2);
            gl_Position = vec4(vPicture * 2.0 - 1.0, 0.0, 1.0);
        }
        """;

    private const string Pixel = """
        #version 330
        in vec2 vPicture; uniform sampler2D uPicture; out vec4 o;
        void main() { o = texture(uPicture, vPicture); }
        """;

    private readonly uint _corners = Rlgl.LoadVertexArray();
    private readonly ShaderProgram _copy = new(Corner, Pixel);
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
        Rlgl.Viewport(viewport.X, viewport.WindowHeight - viewport.Y - viewport.Height, viewport.Width, viewport.Height);
        _copy.Use();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(_picture.Texture.Id);
        Rlgl.EnableVertexArray(_corners);
        Rlgl.DrawVertexArray(0, 3);
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        Rlgl.EnableColorBlend();
    }

    private void Resize(int width, int height)
    {
        if (_picture.Texture.Width == width && _picture.Texture.Height == height) return;
        if (_picture.Id != 0) Raylib.UnloadRenderTexture(_picture);
        _picture = Raylib.LoadRenderTexture(width, height);
        Raylib.SetTextureFilter(_picture.Texture, TextureFilter.Point);
        Raylib.SetTextureWrap(_picture.Texture, TextureWrap.Clamp);
    }
}
