namespace Fenwaith.Engine;

/// <summary>
/// Adds components to the registries of their class and interfaces, and removes them. Finds out only once per class which registries these
/// are.
/// </summary>
internal abstract class Roll
{
    private static readonly Dictionary<Type, Roll[]> _ofClass = [];

    public static Roll[] ForType(Type type)
    {
        if (_ofClass.TryGetValue(type, out var rolls)) return rolls;
        var roles = type.GetInterfaces()
            .Where(static role => role != typeof(IRegistered) && role.IsAssignableTo(typeof(IRegistered)));
        return _ofClass[type] = [.. roles.Append(type).Select(RollOf)];

        static Roll RollOf(Type role) =>
            (Roll)Activator.CreateInstance(typeof(Entry<>).MakeGenericType(role))!;
    }

    public abstract void Add(Component component);
    public abstract void Remove(Component component);

    private sealed class Entry<T> : Roll where T : class, IRegistered
    {
        public override void Add(Component component) => Registry<T>.Add((T)(object)component);
        public override void Remove(Component component) => Registry<T>.Remove((T)(object)component);
    }
}
