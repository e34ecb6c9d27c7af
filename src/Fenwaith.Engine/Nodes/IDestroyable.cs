namespace Fenwaith.Engine;

/// <summary>An object that can be destroyed while other objects still hold a reference to it.</summary>
public interface IDestroyable
{
    /// <summary>Whether the object has been destroyed. Its methods do nothing from then on.</summary>
    bool IsGone { get; }
}

/// <summary>Helper for references to objects that may have been destroyed.</summary>
public static class DestroyableExtensions
{
    /// <summary>Returns the object, or null if it has been destroyed. Use this whenever you read a stored reference.</summary>
    public static T? OrNull<T>(this T? reference) where T : class, IDestroyable => reference is { IsGone: false } ? reference : null;
}
