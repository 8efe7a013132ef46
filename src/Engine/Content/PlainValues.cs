/*
 * Converts single content nodes into simple values. FindReadFunction maps a type to a reader
 * function, while ReadFloat, ReadText, ReadNumbers, ReadPosition and ReadLayer serve callers that
 * already know what they want. Scalars all pass through GetValue, which checks the type of the
 * stored value. A node that doesn't fit ends in a ContentException with the node's origin, not in
 * a default value, so callers decide whether to report it or give up.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

namespace Engine.Content;

/// <summary>Reads values that refer to nothing else: numbers, strings, vectors, colours and the like.</summary>
internal static class PlainValues
{
    /// <summary>Returns the function that reads values of this type, or null if the type isn't one of these.</summary>
    public static Func<Node, object>? FindReadFunction(Type type)
    {
        if (type.IsEnum) return node => ReadEnum(node, type);
        if (type == typeof(bool)) return static node => GetValue<bool>(node, "true or false");
        if (type == typeof(float)) return static node => (float)ReadNumber(node);
        if (type == typeof(double)) return static node => ReadNumber(node);
        if (type == typeof(Vector2)) return static node => new Vector2(ReadNumbers(node, 2));
        if (type == typeof(Vector3)) return static node => new Vector3(ReadNumbers(node, 3));
        if (type == typeof(Vector4)) return static node => new Vector4(ReadNumbers(node, 4));
        if (type == typeof(Color))
        {
            return static node =>
                Color.TryParse(GetValue<string>(node, "a colour"), out var color)
                    ? color
                    : throw CreateMismatchException(node, "a colour such as #FFB366");
        }
        if (type == typeof(LayerMask)) return static node => ReadLayers(node);
        // Bool, float and double have returned above, which leaves the integer types. Char is kept
        // out because Convert.ChangeType can't turn a double into one and would throw an
        // InvalidCastException, which ReadInteger doesn't catch.
        if (type.IsPrimitive && type != typeof(char)) return node => ReadInteger(node, type);
        return null;
    }

    public static float ReadFloat(Node node) => (float)ReadNumber(node);

    public static string ReadText(Node node) => GetValue<string>(node, "a text");

    /// <summary>Reads a list with exactly this count of numbers.</summary>
    public static float[] ReadNumbers(Node node, int count)
    {
        if (node is not ListNode { Items: var items } || items.Count != count)
            throw CreateMismatchException(node, $"{count} numbers in brackets");
        // Each item is read as a node of its own, so the error for a wrong one points at that item
        // and not at the list.
        return [.. items.Select(ReadFloat)];
    }

    /// <summary>Reads a position of two numbers, or three with the depth.</summary>
    public static Vector3 ReadPosition(Node node) =>
        node is ListNode { Items.Count: 3 } ? new Vector3(ReadNumbers(node, 3)) : new Vector3(new Vector2(ReadNumbers(node, 2)), 0);

    public static ContentException CreateMismatchException(Node node, string expected) =>
        new(node.Origin, $"This takes {expected}, not {node.Describe()}");

    private static double ReadNumber(Node node) => GetValue<double>(node, "a number");

    /// <summary>
    /// Matches the stored type exactly, without conversion: the text "true" is no bool, and null
    /// matches nothing.
    /// </summary>
    private static T GetValue<T>(Node node, string expected) =>
        node is ValueNode { Value: T value } ? value : throw CreateMismatchException(node, expected);

    private static object ReadInteger(Node node, Type type)
    {
        var number = ReadNumber(node);
        if (!double.IsInteger(number)) throw CreateMismatchException(node, "a whole number");
        // For a byte, 2.5 has already failed the test above; 300 passes it, overflows here and
        // becomes a content error.
        try { return Convert.ChangeType(number, type); }
        catch (OverflowException) { throw CreateMismatchException(node, "a smaller number"); }
    }

    private static object ReadEnum(Node node, Type type)
    {
        // A list of names is allowed for enums with flags.
        var names = node is ListNode list ? string.Join(',', list.Items.Select(ReadText)) : ReadText(node);
        // A list of A and B becomes "A,B", which Enum.TryParse combines into one value. Only enums
        // with flags may have a comma.
        var isAllowed = !names.Contains(',') || type.IsDefined(typeof(FlagsAttribute), false);
        // Enum.TryParse would also take digits, even for undefined values, so the first character
        // must be a letter. The length test covers an empty list.
        if (isAllowed && names.Length > 0 && char.IsLetter(names[0]) && Enum.TryParse(type, names, out var value)) return value;
        throw CreateMismatchException(node, $"one of {string.Join(", ", Enum.GetNames(type))}");
    }

    private static LayerMask ReadLayers(Node node)
    {
        if (node is not ListNode { Items: var items }) throw CreateMismatchException(node, "a list of physics layers");
        // An empty list gives LayerMask.None; one unknown name throws and no mask is returned.
        return items.Aggregate(LayerMask.None, (mask, item) => mask | LayerMask.Of(ReadLayer(item)));
    }

    public static int ReadLayer(Node node) =>
        Layers.Find(ReadText(node)) is >= 0 and var layer
            ? layer
            : throw new ContentException(node.Origin, $"There is no physics layer {node.Describe()}");
}
