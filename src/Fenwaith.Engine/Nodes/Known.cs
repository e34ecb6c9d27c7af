namespace Fenwaith.Engine;

/// <summary>
/// The components of one class or interface: from the moment in which they first become live, before any `Created`, until they are
/// destroyed. So managers and listeners come and go with their scene.
/// </summary>
public static class Known<T> where T : class, IKnown
{
    // Never changed, only replaced: who comes or goes while all are called disturbs nobody.
    private static T[] _all = [];

    /// <summary>The newest one.</summary>
    public static T? One => _all is [.., var newest] ? newest : null;
    public static ReadOnlySpan<T> All => _all;

    internal static void Add(T component)
    {
        var before = _all.TakeWhile(other => other.Place <= component.Place).Count();
        _all = [.. _all[..before], component, .. _all[before..]];
    }

    internal static void Remove(T component) => _all = Array.FindAll(_all, other => other != component);
}
