using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>A pixel with four channels of 8 bits. Its colour isn't multiplied by alpha.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct Pixel(byte R, byte G, byte B, byte A = 255)
{
    /// <summary>Roughly the brightness that eyes perceive; red and blue have equal weight.</summary>
    internal byte Brightness => (byte)((R + 2 * G + B) / 4);

    public Color ToColor() => new(R / 255f, G / 255f, B / 255f, A / 255f);
}
