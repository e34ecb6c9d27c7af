namespace Fenwaith.Engine;

/// <summary>A thing that can be destroyed while others still hold it.</summary>
public interface ICanVanish
{
    /// <summary>Whether the thing has been destroyed. Calls on it change nothing from then on.</summary>
    bool IsGone { get; }
}

/// <summary>For those who keep a reference to such a thing.</summary>
public static class Handy
{
    /// <summary>The thing itself, or none as soon as it is gone. Ask before each use of a kept reference.</summary>
    public static T? OrNone<T>(this T? thing) where T : class, ICanVanish => thing is { IsGone: false } ? thing : null;
}
