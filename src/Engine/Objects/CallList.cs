using System.Collections;

namespace Engine.Objects;

/// <summary>Calls that content has wired to a moment: a press, a landing, the end of a clip.</summary>
public sealed class CallList : IEnumerable<Call>
{
    private readonly List<Call> calls = [];

    public int Count => calls.Count;

    public void Add(Call call) => calls.Add(call);

    /// <summary>Runs them in order; one that fails doesn't stop the rest.</summary>
    public void Invoke()
    {
        for (var i = 0; i < calls.Count; i++) calls[i].Invoke();
    }

    public IEnumerator<Call> GetEnumerator() => calls.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
