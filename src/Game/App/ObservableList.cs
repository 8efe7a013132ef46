using System.Collections;
using Engine.Objects;

namespace Game.App;

/// <summary>A list that notifies its owner of all changes.</summary>
public sealed class ObservableList<T> : IList<T>
{
    [Setup] private List<T> m_list = [];

    /// <summary>Called after every change.</summary>
    public Action? OnListUpdated;

    /// <summary>
    /// Called with the index at which the old value still occurs (-1 if none), the changed index, the old value and the new value.
    /// </summary>
    public Action<int, int, T, T>? OnValueChanged;

    public Action<T>? OnValueAdded;
    public Action<T>? OnValueRemoved;
    public Action? OnListCleared;
    public Action<int, T>? OnListInsert;
    public Action<int>? OnListRemoveAt;

    public delegate void OnValueAddedAtEndEventHandler(ref T value);

    /// <summary>Raised before a value is added at the end. Handlers may replace it.</summary>
    public event OnValueAddedAtEndEventHandler? OnValueAddedAtEnd;

    public int Count => m_list.Count;

    public bool IsReadOnly => false;

    public T this[int index]
    {
        get => m_list[index];
        set
        {
            var old = m_list[index];
            if (EqualityComparer<T>.Default.Equals(old, value)) return;
            m_list[index] = value;
            OnValueChanged?.Invoke(m_list.IndexOf(old), index, old, value);
            OnListUpdated?.Invoke();
        }
    }

    public void Add(T item)
    {
        OnValueAddedAtEnd?.Invoke(ref item);
        m_list.Add(item);
        OnValueAdded?.Invoke(item);
        OnListUpdated?.Invoke();
    }

    public void Insert(int index, T item)
    {
        PushAt(index, item);
        OnListInsert?.Invoke(index, item);
        OnListUpdated?.Invoke();
    }

    public void RemoveAt(int index)
    {
        var removed = PopAt(index);
        OnListRemoveAt?.Invoke(index);
        OnValueRemoved?.Invoke(removed);
        OnListUpdated?.Invoke();
    }

    public bool Remove(T item)
    {
        if (!m_list.Remove(item)) return false;
        OnValueRemoved?.Invoke(item);
        OnListUpdated?.Invoke();
        return true;
    }

    public void Clear()
    {
        var removed = m_list.ToArray();
        m_list.Clear();
        foreach (var item in removed) OnValueRemoved?.Invoke(item);
        OnListCleared?.Invoke();
        OnListUpdated?.Invoke();
    }

    /// <summary>Inserts a value without notifying the owner.</summary>
    public void PushAt(int index, T item) => m_list.Insert(index, item);

    /// <summary>Removes a value and returns it, without notifying the owner.</summary>
    public T PopAt(int index)
    {
        var item = m_list[index];
        m_list.RemoveAt(index);
        return item;
    }

    public int IndexOf(T item) => m_list.IndexOf(item);

    public bool Contains(T item) => m_list.Contains(item);

    public void CopyTo(T[] array, int arrayIndex) => m_list.CopyTo(array, arrayIndex);

    public IEnumerator<T> GetEnumerator() => m_list.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
