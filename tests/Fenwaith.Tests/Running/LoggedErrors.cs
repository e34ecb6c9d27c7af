using System.Collections.Concurrent;
using System.Reflection;
using Xunit.v3;

namespace Fenwaith.Tests;

/// <summary>
/// What a game logs as an error or exception fails the test,
/// unless <see cref="ExpectsErrorsAttribute"/> says that the test causes it.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class LoggedErrorsFailAttribute : BeforeAfterTestAttribute
{
    // A program runs one test at a time. The test's constructor has run before "Before" and counts too,
    // so the list is emptied only at the end.
    private static readonly ConcurrentQueue<(string Text, string Place)> _errors = new();

    static LoggedErrorsFailAttribute() => Log.Failed += Hear;

    /// <summary>For clients, whose logs are their own.</summary>
    internal static void Hear(string text, string place) => _errors.Enqueue((text, place));

    /// <summary>For servers, which tell nothing but errors.</summary>
    internal static void Hear(string text) => Hear(text, "");

    public override void After(MethodInfo method, IXunitTest test)
    {
        // Whoever fails before his "using" leaves his game running, and no other test of this program could start one.
        if (TestContext.Current.TestState?.Result == TestResult.Failed) GameHost.Running?.Dispose();
        var errors = _errors.ToArray();
        _errors.Clear();
        var expected = TextsOf(method);
        var possible = TextsOf(method.DeclaringType!);
        var unexpected = errors
            .Where(error => !expected.Concat(possible).Any(text => IsIn(error, text)))
            .DistinctBy(static error => error.Text)
            .Select(static error => $"{error.Text}\n{error.Place}")
            .ToArray();
        const string advice = "Errors were logged. "
            + "Mend their cause or, if the test brings them about on purpose, name them with [ExpectsErrors].";
        Assert.True(unexpected.Length == 0, $"{advice}\n{string.Join('\n', unexpected)}");
        if (test.TestMethodArguments.Length > 0) return; // of several rows not all need to cause them
        foreach (var text in expected)
            Assert.True(errors.Any(error => IsIn(error, text)), $"The test expects this error, but nobody has logged it: {text}");
    }

    private static bool IsIn((string Text, string Place) error, string text) => error.Text.Contains(text, StringComparison.Ordinal);
    private static IReadOnlyList<string> TextsOf(MemberInfo member) => member.GetCustomAttribute<ExpectsErrorsAttribute>()?.Texts ?? [];
}

/// <summary>The test causes errors on purpose. Before a class: its tests may do so.</summary>
/// <param name="texts">A part of each error's line.</param>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Class)]
public sealed class ExpectsErrorsAttribute(params string[] texts) : Attribute
{
    public IReadOnlyList<string> Texts => texts;
}
