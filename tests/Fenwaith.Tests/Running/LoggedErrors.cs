using System.Collections.Concurrent;
using System.Reflection;
using Xunit.v3;

namespace Fenwaith.Tests;

/// <summary>An error or exception that a game logs fails the test that runs, unless it says with <see cref="ExpectsErrorsAttribute"/> that it causes it.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class LoggedErrorsFailAttribute : BeforeAfterTestAttribute
{
    // One program runs one test at a time. Its constructor comes before "Before" and counts as well, so the list is emptied only here at the end.
    private static readonly ConcurrentQueue<string> _errors = new();

    static LoggedErrorsFailAttribute() => Log.Failed += Hear;

    /// <summary>Clients with statics of their own tell here too.</summary>
    internal static void Hear(string error) => _errors.Enqueue(error);

    public override void After(MethodInfo method, IXunitTest test)
    {
        var errors = _errors.ToArray();
        _errors.Clear();
        var (expected, possible) = (TextsOf(method), TextsOf(method.DeclaringType!));
        var unexpected = errors.Where(error => !expected.Concat(possible).Any(text => error.Contains(text, StringComparison.Ordinal))).Distinct().ToArray();
        if (unexpected.Length > 0) Assert.Fail("The game has logged errors:\n" + string.Join('\n', unexpected));
        if (test.TestMethodArguments.Length > 0) return; // of several rows not all need to cause them
        foreach (var text in expected) Assert.True(errors.Any(error => error.Contains(text, StringComparison.Ordinal)), $"The test expects an error that nobody has logged: {text}");
    }

    private static IReadOnlyList<string> TextsOf(MemberInfo member) => member.GetCustomAttribute<ExpectsErrorsAttribute>()?.Texts ?? [];
}

/// <summary>The test causes errors on purpose; those of a class may do so.</summary>
/// <param name="texts">A part of each of their lines.</param>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Class)]
public sealed class ExpectsErrorsAttribute(params string[] texts) : Attribute
{
    public IReadOnlyList<string> Texts => texts;
}
