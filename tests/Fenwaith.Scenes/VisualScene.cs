using System.IO;

namespace Fenwaith.Tests;

/// <summary>
/// Something to look at. The program finds it by its class; its name is the class's without "Scene". Its steps run in the
/// open window, or at full speed to take its photographs.
/// </summary>
public abstract class VisualScene
{
    internal Photographer Photographer { get; } = new();

    public string Name => NameOf(GetType());

    internal static string NameOf(Type type) => type.Name.EndsWith("Scene", StringComparison.Ordinal) ? type.Name[..^5] : type.Name;

    /// <summary>Whether fingers play in it, with controls on the screen.</summary>
    public virtual bool IsTouch => false;

    /// <summary>The scene's top node with its camera.</summary>
    public abstract Node Build();

    /// <summary>What happens in it.</summary>
    public virtual IEnumerator<Wait> Play()
    {
        yield return Photograph("scene");
    }

    /// <summary>Saves the picture of this moment; in the open window it only waits a frame.</summary>
    protected Wait Photograph(string name) => Photographer.Take($"{Name}-{name}");

    /// <summary>Makes a node from a resource of the game.</summary>
    protected static Node Make(string path) =>
        Library.Find<Template>(path)?.Make() ?? throw new ArgumentException($"There is no template \"{path}\".");

    /// <summary>The first component of that kind in the scene.</summary>
    protected static T Find<T>() where T : class =>
        All<T>().FirstOrDefault() ?? throw new InvalidOperationException($"The scene holds no {typeof(T).Name}.");

    protected static IReadOnlyList<T> All<T>() where T : class
    {
        var found = new List<T>();
        Scenes.Root.GetBelow(found);
        return found;
    }
}

/// <summary>Takes the pictures of a scene.</summary>
internal sealed class Photographer : Component
{
    /// <summary>Whether all scenes are seen in the low picture quality.</summary>
    public static bool IsCoarse { get; set; }

    /// <summary>Where the pictures go; none while somebody just looks.</summary>
    public string? Folder { get; set; }

    /// <summary>For somebody who looks: the steps to play, and the scene that Escape leads to.</summary>
    public Func<IEnumerator<Wait>>? Play { get; set; }
    public string? LeadsTo { get; set; }

    public override void Started()
    {
        if (Play != null) Begin(Play());
    }

    public override void Frame()
    {
        if (IsCoarse && Scenes.MainCamera is { } camera) camera.IsCoarse = true;
        if (LeadsTo != null && Controls.WentDown(Key.Escape)) Scenes.Load(LeadsTo);
    }

    public Wait Take(string name) => Folder == null ? Wait.Seconds(0) : Wait.For(Begin(Save(Path.Combine(Folder, name + ".png"))));

    private static IEnumerator<Wait> Save(string file)
    {
        yield return Wait.Drawn();
        var picture = Screen.Photo();
        if (picture.Length == 0) throw new InvalidOperationException($"{file} was not saved: the window gave no picture.");
        File.WriteAllBytes(file, picture);
        Log.Info(file);
    }
}
